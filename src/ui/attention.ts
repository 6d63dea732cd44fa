/*
 * On a poor connection an answer may come half a minute late. What it would open must not cover what the person has
 * turned to meanwhile.
 */

let turns = 0;
let openSheets = 0;

/** The person pressed, entered or opened something. */
export function turnAttention(): void {
  turns += 1;
}

/** A sheet has opened. Returns what tells that it has closed. */
export function noteSheet(): () => void {
  turnAttention();
  openSheets += 1;
  return () => {
    openSheets -= 1;
  };
}

/** Somebody is at work in one: nothing that he hasn't asked for opens above it. */
export const isSheetOpen = () => openSheets > 0;

/** For work that ends by opening something: take it when the work starts, and ask before anything opens. */
export function captureAttention(): { isKept: () => boolean } {
  const turn = turns;
  return { isKept: () => turn === turns };
}
