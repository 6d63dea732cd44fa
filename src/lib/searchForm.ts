import { singleSpaced, unifySpelling, visibleText } from "./text";

const BETWEEN_DIGITS = /(?<=\d)[ ,٬-]+(?=\d|$)/g;
const COUNTRY_CODE = /^(?:\+|00)967|^967(?=\d{9}$)/;

/**
 * Normalizes both the typed query and the texts that it is compared with: each letter in one spelling, no invisible marks,
 * and numbers without separators between their digits or the country code of Yemen.
 */
export function searchForm(written: string): string {
  return singleSpaced(unifySpelling(visibleText(written)))
    .toLowerCase()
    .replaceAll("٫", ".")
    .replace(BETWEEN_DIGITS, "")
    .replace(COUNTRY_CODE, "");
}
