/** True if a change replaced or removed the text, instead of editing it: less than half of the shorter text has stayed. */
export function isAnotherText(before: string, after: string): boolean {
  const shorter = Math.min(before.trim().length, after.trim().length);
  let start = 0;
  while (start < shorter && before[start] === after[start]) start += 1;
  let end = 0;
  while (end < shorter - start && before.at(-1 - end) === after.at(-1 - end)) end += 1;
  return shorter === 0 || start + end < shorter / 2;
}
