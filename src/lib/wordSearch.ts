/** Hamza on these letters is often left out. */
const withoutHamza = (text: string): string => text.replaceAll("ؤ", "و").replaceAll("ئ", "ي");

/** The normalized text as `findWords` needs it: without spaces, so that "عبدالله" finds "عبد الله". */
export const searchableText = (text: string): string => withoutHamza(text).replace(/\s/g, "");

/** Returns a test for searchable texts: true if one contains each word of the normalized query, in any order. */
export function findWords(query: string): (searchable: string) => boolean {
  const words = withoutHamza(query).split(/\s+/);
  return (searchable) => words.every((word) => searchable.includes(word));
}
