import { digitsOnly, toLatinDigits } from "../../../lib/text";
import { LOCAL_PHONE_LENGTH } from "../../../services/telecom/operators";
import { readEnteredPhone, withoutPrefix } from "./enteredPhone";

/**
 * A customer's number while it is entered. Once the agent has left the text field, the number is only its placeholder.
 * So the next one is typed or pasted into an empty field, and nobody has to guess which digits belong to it.
 */
export interface PhoneInput {
  phone: string;
  /** The text field's text. */
  text: string;
  /** Identifies the text field. */
  fieldId: number;
  /** A tenth digit was typed. It isn't shown. */
  hasTenthDigit: boolean;
  /** The number was unclear, so the agent must type it again. */
  isUnclear: boolean;
  /** The text when the clear button was touched, or null. */
  touchedText: string | null;
}

export const NO_PHONE_INPUT: PhoneInput = {
  phone: "",
  text: "",
  fieldId: 0,
  hasTenthDigit: false,
  isUnclear: false,
  touchedText: null,
};

/** Takes a new text field without the focus, so that keys that are still on their way don't count. */
export function replacePhone({ fieldId }: PhoneInput, phone: string): PhoneInput {
  return { ...NO_PHONE_INPUT, phone, fieldId: fieldId + 1 };
}

const dropPhone = (input: PhoneInput): PhoneInput => ({ ...replacePhone(input, ""), isUnclear: true });

export function touchClearButton(input: PhoneInput): PhoneInput {
  return { ...input, touchedText: input.text, hasTenthDigit: false };
}

/** Keeps the focus, unless the next number was begun before the press could be handled: its digits would be lost. */
export function clearPhone(input: PhoneInput): PhoneInput {
  const { fieldId, text, touchedText, hasTenthDigit } = input;
  const isNextBegun = touchedText !== null && (touchedText !== text || hasTenthDigit);
  return isNextBegun ? dropPhone(input) : { ...NO_PHONE_INPUT, fieldId };
}

/** Half a number, too: a press could put the caret among its digits, and going on would make another one. */
export function leavePhoneField(input: PhoneInput): PhoneInput {
  // In a browser, the press on the clear button leaves the field first.
  return { ...input, text: "", hasTenthDigit: false, touchedText: null };
}

const hasOneMore = (digits: string, others: string) =>
  [...digits].some((_, place) => digits.slice(0, place) + digits.slice(place + 1) === others);

/** `drawnText` is the text that the text field had when it was drawn last. */
export function changePhoneText(input: PhoneInput, entered: string, drawnText = input.text): PhoneInput {
  // It isn't grouped while the agent types: on a slow phone, digits would get into the wrong place.
  const text = toLatinDigits(entered);
  const digits = digitsOnly(text);
  const digitsBefore = digitsOnly(input.text);

  // A single digit may have replaced all others.
  if (!digitsBefore || digits.length < 2) {
    const phone = readEnteredPhone(text);
    // Android empties the text field a moment later, so several digits at once may include some of the last number.
    if (digits.length > 1 && (drawnText || phone.length !== LOCAL_PHONE_LENGTH)) return dropPhone(input);
    // The number was deleted at once, also if only a digit of it was meant.
    const isUnclear = !entered && !input.text;
    return { ...NO_PHONE_INPUT, phone, text: phone, fieldId: input.fieldId, isUnclear };
  }

  const phone = withoutPrefix(digits);
  const isCorrection =
    digits === digitsBefore || hasOneMore(digits, digitsBefore) || hasOneMore(digitsBefore, digits);
  const hasTenthDigit = phone.length > LOCAL_PHONE_LENGTH;
  // Two digits too many begin the next number.
  if (!isCorrection || (hasTenthDigit && input.hasTenthDigit)) return dropPhone(input);
  return hasTenthDigit ? { ...input, hasTenthDigit } : { ...input, phone, text, hasTenthDigit };
}
