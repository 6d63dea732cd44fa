const MARKS = /[\u064B-\u065F\u0670]/g;

/** Unifies the spelling of names and search texts, so that they can be compared. */
export function foldArabic(value: unknown): string {
  const source = value === undefined || value === null ? "" : String(value);
  return source
    .trim()
    .toLowerCase()
    .replace(/[أإآ]/g, "ا")
    .replace(/ى/g, "ي")
    .replace(/ة/g, "ه")
    .replace(MARKS, "");
}
