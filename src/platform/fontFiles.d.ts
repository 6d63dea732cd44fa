declare module "*.woff2" {
  /** What `expo-font` loads. */
  const font: number;
  export default font;
}
