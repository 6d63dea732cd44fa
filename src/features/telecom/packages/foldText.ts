import { unifySpelling } from "../../../lib/text";

/** The text in the form used for comparisons: only letters and digits, with one spelling for variants of a letter. */
export function foldTelecomText(value: unknown): string {
  return unifySpelling(value)
    .toLowerCase()
    .replace(/[^a-z0-9\u0600-\u06FF]+/g, " ")
    .trim();
}

/** The folded text of all parts that aren't empty. */
export function foldTogether(...parts: unknown[]): string {
  return foldTelecomText(parts.filter(Boolean).join(" "));
}
