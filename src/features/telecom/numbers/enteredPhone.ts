import { digitGroups, digitsOnly } from "../../../lib/text";
import {
  LOCAL_PHONE_LENGTH,
  normalizeTelecomPhone,
  PHONE_PREFIXES,
} from "../../../services/telecom/operators";
import { isComplete, phoneDataOf } from "./phoneData";
import { groupedPhone } from "./phoneDisplay";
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

/** True if one key was pressed: the texts differ in one character. */
export function isOneKeyApart(entered: string, held: string): boolean {
  if (Math.abs(entered.length - held.length) > 1) return false;
  const firstChange = [...held].findIndex((character, index) => entered[index] !== character);
  return firstChange < 0 || entered.endsWith(held.slice(firstChange + 1));
}

/** The digit that was typed into the text, wherever; empty after any other change. */
export function typedDigit(entered: string, held: string): string {
  const firstChange = [...held].findIndex((character, index) => entered[index] !== character);
  const place = firstChange < 0 ? held.length : firstChange;
  const isInsertion = entered.length === held.length + 1 && entered.endsWith(held.slice(place));
  return isInsertion ? digitsOnly(entered[place]) : "";
}

/** True if a complete number was replaced instead of corrected, so the next customer has come. */
export function isNextNumber(phone: string, held: string): boolean {
  return held.length === LOCAL_PHONE_LENGTH && !isOneKeyApart(phone, held);
}

/** The text that was pasted before or after the shown number. Read together, their digits would form another number. */
function besideShown(entered: string, shown: string): string[] {
  const behind = entered.startsWith(shown) ? [entered.slice(shown.length)] : [];
  return entered.endsWith(shown) ? [...behind, entered.slice(0, entered.length - shown.length)] : behind;
}

/** The number in a field after its text changed from `held` to `entered`. Of several pasted numbers, the last one. */
export function readEnteredPhone(entered: string, held = ""): string {
  const digits = digitsOnly(entered);
  const local = digits.replace(NOT_LOCAL, "");
  const isPart = local.length <= LOCAL_PHONE_LENGTH;
  // A complete number takes no tenth digit, wherever it is typed.
  if (isOneKeyApart(digits, held)) return isPart ? local : held;

  const shown = groupedPhone(held);
  const [pasted] = [...besideShown(entered, shown), entered].flatMap((written) =>
    extractYemeniPhonesFromText(written).slice(-1),
  );
  if (pasted) return pasted;
  if (digits.length === LOCAL_PHONE_LENGTH + 1 && digitGroups(entered).length === 1) {
    return normalizeTelecomPhone(digits);
  }
  // If an amount and a part of a number were pasted together, they don't form a number.
  if (isPart && !isComplete(phoneDataOf(local))) return local;
  // The previous customer's number was replaced and must not come back.
  return entered.includes(shown) ? held : "";
}

/** A contact's local numbers, each once. */
export function readContactPhones(saved: readonly string[]): string[] {
  return [...new Set(saved.flatMap(extractYemeniPhonesFromText))];
}
