import { unifySpelling } from "../../../lib/text";

/** The text in the one form in which texts about packages are compared: letters and digits only, variants made one. */
export function foldTelecomText(value: unknown): string {
  return unifySpelling(value)
    .toLowerCase()
    .replace(/[^a-z0-9\u0600-\u06FF]+/g, " ")
    .trim();
}

/** The folded text of all parts that are there. */
export function foldTogether(...parts: unknown[]): string {
  return foldTelecomText(parts.filter(Boolean).join(" "));
}
