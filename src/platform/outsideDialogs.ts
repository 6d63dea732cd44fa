import { nextForeground } from "./appState";

/*
 * Android reports a picker, a permission question, a share sheet or a payment page that the app itself opened as leaving
 * the app and coming back to it. Who does something at a return asks here whether it is such a one.
 */

/** What closed so recently that the return to the app belongs to it. */
const JUST_CLOSED_MS = 2000;

let openDialogs = 0;
let closedAt = -Infinity;

/** For whatever is answered when it closes. */
export async function duringOutsideDialog<T>(dialog: Promise<T>): Promise<T> {
  openDialogs += 1;
  try {
    return await dialog;
  } finally {
    openDialogs -= 1;
    closedAt = Date.now();
  }
}

/** For a page in another app, which never tells when it closes. Settles at the return to this one. */
export const untilReturn = (): Promise<void> => duringOutsideDialog(nextForeground());

export function isOutsideDialogOpen(): boolean {
  return openDialogs > 0 || Date.now() - closedAt < JUST_CLOSED_MS;
}
