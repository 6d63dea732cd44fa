import { nextForeground } from "./appState";

/*
 * If the app opens a picker, a permission question, a share sheet or a payment page, Android reports that the user has
 * left the app and come back. Code that acts on a return checks `isOutsideDialogOpen` to ignore these.
 */

/** A return to the app belongs to a dialog that has closed less than this time ago. */
const JUST_CLOSED_MS = 2000;

let openDialogs = 0;
let closedAt = -Infinity;

/** For a dialog whose promise settles when it closes. */
export async function duringOutsideDialog<T>(dialog: Promise<T>): Promise<T> {
  openDialogs += 1;
  try {
    return await dialog;
  } finally {
    openDialogs -= 1;
    closedAt = Date.now();
  }
}

/** For a page in another app, which doesn't report when it closes. Resolves when the user returns to this app. */
export const untilReturn = (): Promise<void> => duringOutsideDialog(nextForeground());

export function isOutsideDialogOpen(): boolean {
  return openDialogs > 0 || Date.now() - closedAt < JUST_CLOSED_MS;
}
