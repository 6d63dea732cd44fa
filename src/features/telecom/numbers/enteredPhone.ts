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

/** The position of the first changed character; the length of `held` if the text was only continued. */
function firstChange(entered: string, held: string): number {
  const place = [...held].findIndex((character, index) => entered[index] !== character);
  return place < 0 ? held.length : place;
}

/** True if one key was pressed: the texts differ in one character. */
export function isOneKeyApart(entered: string, held: string): boolean {
  const isNearlyAsLong = Math.abs(entered.length - held.length) <= 1;
  return isNearlyAsLong && entered.endsWith(held.slice(firstChange(entered, held) + 1));
}

/** The digit that was typed into the text, wherever; empty after any other change. */
export function typedDigit(entered: string, held: string): string {
  const place = firstChange(entered, held);
  const isInsertion = entered.length === held.length + 1 && entered.endsWith(held.slice(place));
  return isInsertion ? digitsOnly(entered[place]) : "";
}

/** True if a complete number was replaced instead of corrected, so the next customer has come. */
export function isNextNumber(phone: string, held: string): boolean {
  // Two customers' numbers may differ in one digit only.
  const isCorrection = phone.length !== LOCAL_PHONE_LENGTH && isOneKeyApart(phone, held);
  return held.length === LOCAL_PHONE_LENGTH && phone !== held && !isCorrection;
}

/** What was added to the shown number; several texts if its place isn't clear, the likeliest first. */
function addedTexts(entered: string, shown: string): string[] {
  const inside = [...shown].map((_, place) => place);
  return [shown.length, ...inside]
    .filter((place) => entered.length >= shown.length && entered.startsWith(shown.slice(0, place)))
    .filter((place) => entered.endsWith(shown.slice(place)))
    .map((place) => entered.slice(place, place + entered.length - shown.length));
}

/** The numbers that may have been pasted over a part of the shown one. The digits around them don't belong to them. */
function pastedOver(entered: string, shown: string): string[] {
  const numbers: string[] = [];
  for (let start = 0; start < shown.length && entered.startsWith(shown.slice(0, start)); start += 1) {
    for (let end = shown.length; end > start && entered.endsWith(shown.slice(end)); end -= 1) {
      const pasted = entered.slice(start, entered.length - (shown.length - end));
      const [phone] = extractYemeniPhonesFromText(pasted);
      if (phone && digitsOnly(pasted).replace(NOT_LOCAL, "") === phone) numbers.push(phone);
    }
  }
  return numbers;
}

/** If a number is pasted over a group of three digits, the text has six digits more. An amount adds fewer. */
const MIN_DIGITS_ADDED_BY_PHONE = 6;

const lastPhone = (written: string) => extractYemeniPhonesFromText(written).slice(-1);

/** The number in a field after its text changed from `held` to `entered`. Of several pasted numbers, the last one. */
export function readEnteredPhone(entered: string, held = ""): string {
  const digits = digitsOnly(entered);
  const local = digits.replace(NOT_LOCAL, "");
  const isPart = local.length <= LOCAL_PHONE_LENGTH;
  // A complete number takes no tenth digit, wherever it is typed.
  if (isOneKeyApart(digits, held)) return isPart ? local : held;

  const shown = groupedPhone(held);
  const added = addedTexts(entered, shown);
  const isAddedToComplete = held.length === LOCAL_PHONE_LENGTH && added.length > 0;
  if (isAddedToComplete && digits.length - held.length < MIN_DIGITS_ADDED_BY_PHONE) return held;
  const addedPhones = added.flatMap(lastPhone);
  if (addedPhones[0] && !isAddedToComplete) return addedPhones[0];

  const isBareTen = digits.length === LOCAL_PHONE_LENGTH + 1 && digitGroups(entered).length === 1;
  const shortened = isBareTen ? [normalizeTelecomPhone(digits)] : [];
  const [pasted, ...others] = new Set([...addedPhones, ...pastedOver(entered, shown), ...shortened]);
  // If it isn't clear which digits are new, none of the numbers may be the customer's.
  if (pasted) return others.length ? "" : pasted;
  const [last] = isAddedToComplete ? [] : lastPhone(entered);
  if (last) return last;
  // If an amount and a part of a number were pasted together, they don't form a number.
  if (isPart && !isComplete(phoneDataOf(local))) return local;
  // The previous customer's number was replaced and must not come back.
  return entered.includes(shown) ? held : "";
}

/** A contact's local numbers, each once. */
export function readContactPhones(saved: readonly string[]): string[] {
  return [...new Set(saved.flatMap(extractYemeniPhonesFromText))];
}
