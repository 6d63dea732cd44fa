/** Browsers show it at once. */
export function onTextDrawn(callback: () => void): () => void {
  callback();
  return () => undefined;
}
