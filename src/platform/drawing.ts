/*
 * Android may destroy the whole screen while the JavaScript keeps running with its state: when the text size or the
 * language changes, or when the user swipes the app out of the recent apps. When the user returns, every component is
 * mounted again.
 */

let changes = 0;

/** An effect for the component that contains all screens: when it is unmounted, nothing is shown any more. */
export function followDrawing(): () => void {
  changes += 1;
  return () => {
    changes += 1;
  };
}

/**
 * Call it when something has appeared. The returned function tells later whether Android has kept the screen that shows
 * it.
 */
export function captureDrawing(): () => boolean {
  const drawn = changes;
  return () => drawn === changes;
}
