import { toLatinDigits } from "./text";

/** Finds phone numbers in texts, however people have grouped the digits. */

export interface WrittenPhone {
  phone: string;
  /** The position in the text. */
  start: number;
  end: number;
}

/**
 * Returns the phone number that neighbouring groups of digits form, or the empty text. The groups of an international
 * number begin with its country code, without "+" or "00".
 */
export type PhoneReader = (groups: readonly string[]) => string;

// Line breaks aren't included: a number never continues on the next line. Invisible marks are copied from chats.
const GAP = "(?:[^\\S\\r\\n]|[-\\u2010-\\u2015_.()\\p{Cf}])";
const NEIGHBOURS = new RegExp(`(?:\\+${GAP}*)?\\d+(?:${GAP}+\\d+)*`, "gu");
const MAX_DIGITS = 15;
/** An amount such as 100, 105 or 700 can look like a part of a phone number. Longer groups are whole numbers. */
const LIKE_AN_AMOUNT = /^(?:10\d|[1-9]\d{1,6}0)$/;

interface DigitGroup {
  written: string;
  isInternational: boolean;
  start: number;
  end: number;
}

function groupsOf(neighbours: string, offset: number): DigitGroup[] {
  return [...neighbours.matchAll(/\d+/g)].map(({ 0: written, index }, position) => ({
    written,
    isInternational: written.startsWith("00") || (position === 0 && neighbours.startsWith("+")),
    start: offset + index,
    end: offset + index + written.length,
  }));
}

/** The phone number that begins with the group, and the position of the group after it. */
function phoneFrom(groups: readonly DigitGroup[], first: number, read: PhoneReader) {
  for (let count = 1; first + count <= groups.length; count += 1) {
    const digits = groups.slice(first, first + count).map(({ written }) => written);
    // Only at the beginning, as groups inside a number may begin like this, too.
    digits[0] = digits[0]?.replace(/^00/, "") ?? "";
    if (digits.join("").length > MAX_DIGITS) return null;
    const phone = read(digits);
    if (phone) return { phone, next: first + count };
  }
  return null;
}

function phonesAmong(groups: readonly DigitGroup[], read: PhoneReader): WrittenPhone[] {
  const phones: WrittenPhone[] = [];
  let position = 0;
  for (let group = groups[0]; group; group = groups[position]) {
    const found = phoneFrom(groups, position, read);
    // The rest of a foreign number may look like one of ours.
    if (!found && group.isInternational) break;
    const isAmount =
      LIKE_AN_AMOUNT.test(group.written) && phoneFrom(groups, position + 1, read)?.next === groups.length;
    // In "770 780 441 200", the amount is either the first or the last group.
    if (found && isAmount && LIKE_AN_AMOUNT.test(groups.at(-1)?.written ?? "")) break;
    if (!found || isAmount) {
      position += 1;
      continue;
    }
    phones.push({ phone: found.phone, start: group.start, end: groups[found.next - 1]?.end ?? group.end });
    position = found.next;
  }
  return phones;
}

/** Returns them in the order of the text. */
export function findWrittenPhones(source: unknown, read: PhoneReader): WrittenPhone[] {
  return [...toLatinDigits(source).matchAll(NEIGHBOURS)].flatMap(({ 0: neighbours, index }) =>
    phonesAmong(groupsOf(neighbours, index), read),
  );
}
