declare module "*.woff2" {
  /** The id that `Asset.fromModule` takes. */
  const font: number;
  export default font;
}
