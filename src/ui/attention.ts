/*
 * On a poor connection an answer may come half a minute late. What it would open must not cover what the person has
 * turned to meanwhile.
 */

let turns = 0;

/** The person pressed, entered or opened something. */
export function turnAttention(): void {
  turns += 1;
}

/** For work that ends by opening something: take it when the work starts, and ask before anything opens. */
export function captureAttention(): { isKept: () => boolean } {
  const turn = turns;
  return { isKept: () => turn === turns };
}
