/** As a share of the wanted size. Only a line that would have to be smaller is shown in parts. */
const MIN_SIZE = 0.8;
const PHRASE_END = /[.,:;!?؟،؛…]$/;
/** The end of a phrase is preferred to the exact middle if it is less than this share of the line away from it. */
const NEARBY = 0.15;

/** Splits a line that would be too small to read into parts that are shown one after the other. */
export function lineParts<Word extends { text: string }>(
  line: readonly Word[],
  sizeOf: (words: readonly Word[]) => number,
  minSize = MIN_SIZE,
): (readonly Word[])[] {
  if (line.length < 2 || sizeOf(line) >= minSize) return [line];
  const middle = middleOf(line);
  // Now that the line is split anyway, each part is split until it fits at the wanted size, so that all look alike.
  return [line.slice(0, middle), line.slice(middle)].flatMap((half) => lineParts(half, sizeOf, 1));
}

/** Returns the index of the first word of the second half. */
function middleOf(line: readonly { text: string }[]): number {
  const whole = line.reduce((length, { text }) => length + text.length, 0);
  let reached = 0;
  const costs = line.slice(0, -1).map(({ text }) => {
    reached += text.length;
    return Math.abs(reached / whole - 0.5) - (PHRASE_END.test(text) ? NEARBY : 0);
  });
  return costs.indexOf(Math.min(...costs)) + 1;
}
