/** Vowel marks, and the invisible joiners inside a name. */
const MARKS = /[\u064B-\u0652\u0670\u200C\u200D]/g;

/** Without what is often left out: vowel marks, and hamza on و and ي. */
const looseSpelling = (text: string): string =>
  text.replace(MARKS, "").replaceAll("ؤ", "و").replaceAll("ئ", "ي");

/** The normalized text as `findWords` needs it: without spaces, so that "عبدالله" finds "عبد الله". */
export const searchableText = (text: string): string => looseSpelling(text).replace(/\s/g, "");

/** Returns a test for searchable texts: true if one contains each word of the normalized query, in any order. */
export function findWords(query: string): (searchable: string) => boolean {
  const words = looseSpelling(query).split(/\s+/);
  return (searchable) => words.every((word) => searchable.includes(word));
}
