const MARKS = /[\u064B-\u065F\u0670]/g;

/** The one form in which names are compared with what somebody types into a search field. */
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
