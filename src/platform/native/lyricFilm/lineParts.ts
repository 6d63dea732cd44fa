/** Of the wanted size. Only a line that would have to stand smaller is shown in parts. */
const SMALLEST = 0.8;
const PHRASE_END = /[.,:;!?؟،؛…]$/;
/** So far from the middle, as a share of the line, it is still cut rather behind a phrase. */
const NEARBY = 0.15;

/** What of a line stands in the picture at one time: all of it, or one part after the other where nobody could read it. */
export function lineParts<Word extends { text: string }>(
  line: readonly Word[],
  sizeOf: (words: readonly Word[]) => number,
  smallest = SMALLEST,
): (readonly Word[])[] {
  if (line.length < 2 || sizeOf(line) >= smallest) return [line];
  const middle = middleOf(line);
  // One part as large as the other.
  return [line.slice(0, middle), line.slice(middle)].flatMap((half) => lineParts(half, sizeOf, 1));
}

/** The index of the word that begins the second half. */
function middleOf(line: readonly { text: string }[]): number {
  const whole = line.reduce((length, { text }) => length + text.length, 0);
  let reached = 0;
  const costs = line.slice(0, -1).map(({ text }) => {
    reached += text.length;
    return Math.abs(reached / whole - 0.5) - (PHRASE_END.test(text) ? NEARBY : 0);
  });
  return costs.indexOf(Math.min(...costs)) + 1;
}
