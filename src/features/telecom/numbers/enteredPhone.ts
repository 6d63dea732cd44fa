import { digitsOnly } from "../../../lib/text";
import { LOCAL_PHONE_LENGTH, normalizeTelecomPhone } from "../../../services/telecom/operators";
import { isComplete, phoneDataOf } from "./phoneData";
import { groupedPhone } from "./phoneDisplay";
import { extractYemeniPhonesFromText } from "./phoneText";

/** The field groups its digits with blanks, so that a typed number too arrives as free text from its fifth digit on. */
function isFreeText(entered: string): boolean {
  return entered.length > 11 || /[\s+\u0600-\u06FF]|967/.test(entered);
}

/** One key was pressed: all but one digit stands as it was. */
function isOneKeyApart(digits: string, held: string): boolean {
  if (Math.abs(digits.length - held.length) > 1) return false;
  const firstChange = [...held].findIndex((digit, index) => digits[index] !== digit);
  return firstChange < 0 || digits.endsWith(held.slice(firstChange + 1));
}

/** The number in the field after `entered` took the place of `held`; of several pasted numbers the last one. */
export function readEnteredPhone(entered: string, held: string): string {
  const digits = digitsOnly(entered);
  const isTyped = isOneKeyApart(digits, held);
  // A complete number takes no tenth digit, wherever it is typed.
  if (isTyped && digits.length > LOCAL_PHONE_LENGTH && isComplete(phoneDataOf(held))) return held;
  const shown = groupedPhone(held);
  if (shown && !isTyped && entered.startsWith(shown)) {
    // Joined with the digits in front of it, a pasted number would become another one.
    const pasted = readEnteredPhone(entered.slice(shown.length), "");
    if (isComplete(phoneDataOf(pasted))) return pasted;
  }
  if (!isFreeText(entered)) return normalizeTelecomPhone(entered);
  const found = extractYemeniPhonesFromText(entered).at(-1);
  if (found) return found;

  const reduced = normalizeTelecomPhone(entered);
  // An amount and a piece of a number make no number when they are pasted together.
  return isComplete(phoneDataOf(reduced)) && !isTyped ? held : reduced;
}

/** The different local numbers among a contact's; "+971 50 123 4567" merely contains the digits of one. */
export function readContactPhones(saved: readonly string[]): string[] {
  const phones = saved.map((phone) => readEnteredPhone(phone, ""));
  return [...new Set(phones.filter((phone) => isComplete(phoneDataOf(phone))))];
}
