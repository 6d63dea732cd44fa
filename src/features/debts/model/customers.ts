import { digitsOnly, singleSpaced, text, unifySpelling } from "../../../lib/text";

/** Spellings of one name that people do not tell apart become one: names are compared by it, and shown as typed. */
export function normalizeCustomerName(name: unknown): string {
  return singleSpaced(unifySpelling(name));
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
  const groups = /^(\d{3})(\d{3})(\d{3})$/.exec(normalizePhone(phone));
  return groups ? groups.slice(1).join(" ") : text(phone) || "---";
}
