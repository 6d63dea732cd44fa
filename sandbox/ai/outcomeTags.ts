/**
 * Tags in an AI order's prompt, script, title or description choose its outcome:
 *
 * | tag     | outcome
 * |---------|------------------------------------------------
 * | #refuse | the paid call is refused for lack of money
 * | #lost   | the order is booked and the connection cut
 * | #fail   | paid, then failed and refunded
 * | #slow   | ready at the third check
 * | #short  | the price holds for five seconds
 * | #free   | costs nothing
 * | #review | the lyric assistant's result is held back
 *
 * Music has more tags. The tags in a track's lyrics also choose the outcome of orders that use the track:
 *
 * | tag       | outcome
 * |-----------|----------------------------------------------
 * | #rights   | the recording is refused over its rights
 * | #links    | links that have to be renewed within seconds
 * | #wordless | their timed words are there at the second look-up
 */
export type Tag =
  "refuse" | "lost" | "fail" | "slow" | "short" | "free" | "review" | "rights" | "links" | "wordless";

export const hasTag = (words: string, tag: Tag) => words.includes(`#${tag}`);

/** The price of an order and its expiry. */
export function offer(words: string, price: number) {
  return {
    price: hasTag(words, "free") ? 0 : price,
    expiresAt: Date.now() + (hasTag(words, "short") ? 5_000 : 600_000),
  };
}
