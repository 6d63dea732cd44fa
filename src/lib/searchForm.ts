import { singleSpaced, unifySpelling } from "./text";

const BETWEEN_DIGITS = /(?<=\d)[ ,٬-]+(?=\d|$)/g;
const COUNTRY_CODE = /^(?:\+|00)967|^967(?=\d{9}$)/;

/**
 * Both what is searched and what is typed take this form: names in one spelling, numbers and amounts without what
 * groups their digits.
 */
export function searchForm(written: string): string {
  return singleSpaced(unifySpelling(written))
    .toLowerCase()
    .replaceAll("٫", ".")
    .replace(BETWEEN_DIGITS, "")
    .replace(COUNTRY_CODE, "");
}
