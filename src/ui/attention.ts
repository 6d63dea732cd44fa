/*
 * On a poor connection a reply may come half a minute late. If the user has started something else meanwhile, the reply
 * must not open anything above it.
 */

let turns = 0;
let openSheets = 0;

/** Call it when the user has pressed, entered or opened something. */
export function noteUserAction(): void {
  turns += 1;
}

/** Call it when a sheet has opened, and the returned function when it has closed. */
export function noteSheet(): () => void {
  noteUserAction();
  openSheets += 1;
  return () => {
    openSheets -= 1;
  };
}

/** While the user works in a sheet, open nothing above it that the user hasn't asked for. */
export const isSheetOpen = () => openSheets > 0;

/**
 * For a task that ends by opening something. Call it when the task starts. The returned function returns true if the
 * user has done nothing else since; otherwise open nothing.
 */
export function captureAttention(): () => boolean {
  const turn = turns;
  return () => turn === turns;
}
