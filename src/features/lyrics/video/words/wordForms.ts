/** Combining marks, the tatweel, and characters without a width. */
const MARKS = /[\u0300-\u036F\u0610-\u061A\u0640\u064B-\u065F\u0670\u06D6-\u06ED\u200B-\u200F]/g;

/** The word as the video shows it. */
export function displayForm(word: string): string {
  return word.normalize("NFKC").replace(MARKS, "").trim();
}

/** The same for different spellings of a word; empty if there are no letters or digits. */
export function matchingKey(word: string): string {
  return word
    .normalize("NFKC")
    .replace(MARKS, "")
    .replace(/[أإآٱ]/g, "ا")
    .replace(/ى/g, "ي")
    .replace(/[^\p{L}\p{N}]/gu, "")
    .toLowerCase();
}
