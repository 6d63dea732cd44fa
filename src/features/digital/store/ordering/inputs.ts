import { asksForPassword } from "../../../../lib/asksForPassword";
import { text, visibleText, withoutSpaces } from "../../../../lib/text";
import { ownValue } from "../../../../lib/values";
import type { OzmoCustomField } from "../catalog/catalog";

export type OzmoInputKind = "email" | "phone" | "text";
export type TypedFields = Readonly<Record<string, string>>;

const EMAIL_WORDS = /email|e-mail|بريد|إيميل|ايميل/;
const PHONE_WORDS = /phone|mobile|whatsapp|هاتف|جوال|واتساب|موبايل/;
const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

const wordsOf = ({ label_ar, label_en, placeholder_ar, placeholder_en }: OzmoCustomField): string =>
  [label_ar, label_en, placeholder_ar, placeholder_en].join(" ").toLowerCase();

/** Reads the kind of a field from its labels and placeholders. */
export function ozmoInputKind(field: OzmoCustomField): OzmoInputKind {
  const words = wordsOf(field);
  const isEmail = EMAIL_WORDS.test(words);
  if (isEmail === PHONE_WORDS.test(words)) return "text";
  return isEmail ? "email" : "phone";
}

/** What is sent: texts as the user sees them, e-mail addresses and phone numbers without spaces. */
export function cleanFields(fields: readonly OzmoCustomField[], typed: TypedFields): TypedFields {
  const entries = fields.flatMap((field): [string, string][] => {
    const value = ownValue(typed, field.key);
    if (value === undefined) return [];
    return [[field.key, ozmoInputKind(field) === "text" ? visibleText(value) : withoutSpaces(value)]];
  });
  return Object.fromEntries(entries);
}

/** Identifies the customer: the e-mail address, else the phone number, else another text. Never a password. */
export function customerIn(fields: readonly OzmoCustomField[], values: TypedFields): string {
  const naming = fields.filter(
    (field) => ownValue(values, field.key) && !asksForPassword(field.key, wordsOf(field)),
  );
  const kinds: readonly OzmoInputKind[] = ["email", "phone", "text"];
  const [field] = kinds.flatMap((kind) => naming.filter((field) => ozmoInputKind(field) === kind));
  return field ? (ownValue(values, field.key) ?? "") : "";
}

/** The first error in the typed values; empty if there is none. */
export function ozmoFieldError(fields: readonly OzmoCustomField[], values: TypedFields): string {
  for (const field of fields) {
    const value = text(ownValue(values, field.key));
    if (field.is_required && !value) return "أكمل بيانات الخدمة المطلوبة.";
    if (value.length > 2000) return "البيانات المدخلة طويلة جدًا.";
    const isWrongEmail = ozmoInputKind(field) === "email" && (value.length > 254 || !EMAIL.test(value));
    if (value && isWrongEmail) return "أدخل بريدًا إلكترونيًا صحيحًا.";
  }
  return "";
}

/** A whole number from 1 to 20; null for anything else. */
export function readQuantity(typed: string): number | null {
  const quantity = /^\d+(\.\d*)?$/.test(typed.trim()) ? Number(typed) : 0;
  return Number.isInteger(quantity) && quantity >= 1 && quantity <= 20 ? quantity : null;
}
