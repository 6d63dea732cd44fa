import { toLatinDigits } from "../../../lib/text";
import { PHONE_PREFIXES } from "../../../services/telecom/operators";

/** Yemeni mobile numbers in free text: messages, pasted text, the number field as it is typed. */

const PREFIX = `(?:${PHONE_PREFIXES.join("|")})`;
// A line end parts numbers; it never stands inside one.
const SEPARATOR = "(?:[^\\S\\r\\n]|[-_.()])";
const COUNTRY_CODE = `(?:(?:\\+?\\s*967|00967)${SEPARATOR}*)?`;
// Numbers are written apart as 771 234 567 or 77 123 4567. What begins with more digits is an amount.
const GROUPED_LIKE_A_NUMBER = "(?!\\d{4,8}(?!\\d))";
// The hour after a date such as 10-5-2025 would complete a number.
const NOT_A_DATE = "(?!10[-.]\\d\\d?[-.]\\d{4}(?!\\d))";

function numberPattern(gap: "?" | "*"): RegExp {
  const number = `${PREFIX}(?:${SEPARATOR}${gap}\\d){7}(?!\\d)`;
  // In "100 771 234 567" the round 100 is an amount and belongs to no number.
  const notAnAmountBeforeNumber = `(?!\\d\\d0${SEPARATOR}+${number}(?!${SEPARATOR}*\\d))`;
  return new RegExp(
    `(?<!\\d)${COUNTRY_CODE}${GROUPED_LIKE_A_NUMBER}${NOT_A_DATE}${notAnAmountBeforeNumber}(${number})`,
    "g",
  );
}

const WRITTEN_NORMALLY = numberPattern("?");
const WRITTEN_WIDE_APART = numberPattern("*");

function patternFor(latinText: string): RegExp {
  return latinText.search(WRITTEN_NORMALLY) >= 0 ? WRITTEN_NORMALLY : WRITTEN_WIDE_APART;
}

/** Each local number once, in the order found. */
export function extractYemeniPhonesFromText(source: unknown): string[] {
  const latinText = toLatinDigits(source);
  const found = [...latinText.matchAll(patternFor(latinText))];
  return [...new Set(found.map(([, number = ""]) => number.replace(/\D/g, "")))];
}

/** The text without its phone numbers, so that no part of one is taken for an amount. */
export function withoutPhones(source: unknown): string {
  const latinText = toLatinDigits(source);
  return latinText.replace(patternFor(latinText), " ");
}
