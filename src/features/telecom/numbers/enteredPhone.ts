import { digitsOnly } from "../../../lib/text";
import { LOCAL_PHONE_LENGTH, PHONE_PREFIXES } from "../../../services/telecom/operators";
import { isComplete, phoneDataOf } from "./phoneData";
import { extractYemeniPhonesFromText } from "./phoneText";

/** A prefix that isn't part of a local number: the country code, or the zero before an operator's digits. */
const NOT_LOCAL = /^(?:(?:00|0)?967|0(?=7|10))/;

const KNOWN_BEGINNINGS = [
  "0967",
  "00967",
  "967",
  ...PHONE_PREFIXES.flatMap((prefix) => [prefix, `0${prefix}`]),
];

export const UNSUPPORTED_PHONE = "مقدمة الرقم لا تطابق إحدى الشبكات المدعومة.";

/** True if these digits can't become an operator's number, whatever is typed next. */
export function isUnsupportedPhone(phone: string): boolean {
  return !KNOWN_BEGINNINGS.some((beginning) => phone.startsWith(beginning) || beginning.startsWith(phone));
}

/** The digits without the country code or the zero that people write before a local number. */
export function withoutPrefix(digits: string): string {
  return digits.replace(NOT_LOCAL, "");
}

/** The last number in a text, or else the beginning of one. */
export function readEnteredPhone(entered: string): string {
  const phone = extractYemeniPhonesFromText(entered).at(-1);
  if (phone) return phone;
  const beginning = withoutPrefix(digitsOnly(entered));
  // An amount and a part of a number don't form a number.
  const isBeginning = beginning.length <= LOCAL_PHONE_LENGTH && !isComplete(phoneDataOf(beginning));
  return isBeginning ? beginning : "";
}

/** A contact's local numbers, each once. */
export function readContactPhones(saved: readonly string[]): string[] {
  return [...new Set(saved.flatMap(extractYemeniPhonesFromText))];
}
