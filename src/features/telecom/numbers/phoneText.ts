import { toLatinDigits } from "../../../lib/text";
import { findWrittenPhones } from "../../../lib/writtenPhones";
import { PHONE_PREFIXES } from "../../../services/telecom/operators";

/** Finds Yemeni mobile numbers in free text, such as messages, contacts or scanned text. */

const NUMBER = new RegExp(`^(?:0?967)?0?((?:${PHONE_PREFIXES.join("|")})\\d{7})$`);
/** Dates and amounts can begin with 10, too. */
const BEGINS_WITH_10 = /^10/;
const USUAL_GROUPS = /^(?:\d{9}|\d{3} \d{3} \d{3}|\d\d \d{3} \d{4}|\d\d \d{7})$/;

function readLocalPhone(groups: readonly string[]): string {
  const written = groups.join(" ");
  if (BEGINS_WITH_10.test(written) && !USUAL_GROUPS.test(written)) return "";
  return NUMBER.exec(groups.join(""))?.[1] ?? "";
}

/** Each local number once, in the order found. */
export function extractYemeniPhonesFromText(source: unknown): string[] {
  return [...new Set(findWrittenPhones(source, readLocalPhone).map(({ phone }) => phone))];
}

/** The text without its phone numbers, so that no part of one is taken for an amount. */
export function withoutPhones(source: unknown): string {
  return findWrittenPhones(source, readLocalPhone).reduceRight(
    (rest, { start, end }) => `${rest.slice(0, start)} ${rest.slice(end)}`,
    toLatinDigits(source),
  );
}
