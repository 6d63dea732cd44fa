import { text } from "../../../lib/text";
import { asRecord, firstNonEmpty } from "../../../lib/values";

/** The letters on the tile of an entry without a picture and an icon. */
export function serviceInitials(item: object | null): string {
  const { titleEn, title, id } = asRecord(item);
  const [first = "", second] = text(firstNonEmpty(titleEn, title, id)).split(/\s+/);
  const letters = second ? leading(first, 1) + leading(second, 1) : leading(first, 2);
  return letters.toUpperCase() || "SV";
}

/** Counts an emoji as one character, as half of one would be drawn as a broken sign. */
const leading = (word: string, count: number): string => [...word].slice(0, count).join("");
