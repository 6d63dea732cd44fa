/*
 * Android may destroy all that was drawn while the scripts, and what they know, live on: for another text size or
 * language, or where the app is swiped out of the recent ones. At the return everything is drawn anew.
 */

let changes = 0;

/** For the part that holds every screen, as an effect: what stood there goes with it. */
export function followDrawing(): () => void {
  changes += 1;
  return () => {
    changes += 1;
  };
}

/** For what has come to the screen: the test it gives says later whether it can still stand there. */
export function captureDrawing(): { isIntact(): boolean } {
  const drawn = changes;
  return { isIntact: () => drawn === changes };
}
