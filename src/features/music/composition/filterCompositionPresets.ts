import { oncePerObject } from "../../../lib/oncePerObject";

/** The fields of a style that are searched. */
interface SearchedStyle {
  label?: unknown;
  country?: unknown;
  character?: unknown;
}

/** Returns the styles that contain every word of the query, in any order and also inside longer words. */
export function filterCompositionPresets<Style extends SearchedStyle>(
  items: readonly Style[] | null | undefined,
  query: string,
): Style[] {
  const words = comparable(query).split(/\s+/).filter(Boolean);
  return (items ?? []).filter((item) => words.every((word) => searchedText(item).includes(word)));
}

const searchedText = oncePerObject(({ label, country, character }: SearchedStyle) =>
  comparable([label, country, character].join(" ")),
);

const MARKS_AND_TATWEEL = /[\u064B-\u065F\u0670\u0640]/g;

/** Unifies common spelling variants, except for ة and ه and the different digits. */
function comparable(written: string): string {
  // Combined letters are split first, as they contain marks and alefs.
  return written
    .normalize("NFKC")
    .toLowerCase()
    .replace(MARKS_AND_TATWEEL, "")
    .replace(/[أإآ]/g, "ا")
    .replace(/ى/g, "ي");
}
