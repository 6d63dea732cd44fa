import { digitsOnly, singleSpaced, text, unifySpelling } from "../../../lib/text";

/** Spellings of one name that people do not tell apart become one. */
export function normalizeCustomerName(name: unknown): string {
  return singleSpaced(unifySpelling(name));
}

/** The name as the book writes it, and what identifies the customer by it; both empty for an empty name. */
export function identifyCustomer(name: unknown) {
  const customerName = normalizeCustomerName(name);
  return { customerKey: customerName.toLowerCase(), customerName, name: customerName };
}

export function getCustomerKey(name: unknown): string {
  return identifyCustomer(name).customerKey;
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
