import { groupedPhone } from "../../../lib/display";
import { digitsOnly, singleSpaced, text, unifySpelling } from "../../../lib/text";
import { LOCAL_PHONE_LENGTH } from "../../../services/telecom/operators";

/** Gives common spellings of one name the same form. It is used to compare names; they are shown as typed. */
export function normalizeCustomerName(name: unknown): string {
  return singleSpaced(unifySpelling(name).replace(/\p{Cf}/gu, ""));
}

/** What identifies a customer; empty for an empty name. */
export function getCustomerKey(name: unknown): string {
  return normalizeCustomerName(name).toLowerCase();
}

/** The local number without the country code; shorter numbers stay as they are. */
export function normalizePhone(phone: unknown): string {
  return digitsOnly(phone)
    .replace(/^00967/, "")
    .replace(/^967/, "")
    .slice(0, 9);
}

/** A complete number in groups of three; anything else as it was written. */
export function formatPhone(phone: unknown): string {
  const digits = normalizePhone(phone);
  return digits.length === LOCAL_PHONE_LENGTH ? groupedPhone(digits) : text(phone) || "---";
}
