/** Android draws a text field's new text on another thread, which takes a few frames at most. */
const DRAWING_MS = 100;

/** Calls back once text fields show the text that React has just drawn. Returns the function that cancels it. */
export function onTextDrawn(callback: () => void): () => void {
  const timer = setTimeout(callback, DRAWING_MS);
  return () => clearTimeout(timer);
}
