import { oncePerObject } from "../../../lib/oncePerObject";

/** What the search reads of a style. */
interface SearchedStyle {
  label?: unknown;
  country?: unknown;
  character?: unknown;
}

/** The styles that hold every word of the query, in any order and also inside longer words. */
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

/** Spellings that people mix are one here; ة and ه, and the kinds of digits, stay apart. */
function comparable(written: string): string {
  // The combined letters come first: they hide marks and alefs.
  return written
    .normalize("NFKC")
    .toLowerCase()
    .replace(MARKS_AND_TATWEEL, "")
    .replace(/[أإآ]/g, "ا")
    .replace(/ى/g, "ي");
}
