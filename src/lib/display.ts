import { text } from "./text";

/** Reads a loosely typed switch: true, 1, "1" and "true" are on. */
export function normalizeBool(value: unknown): boolean {
  return ["1", "true"].includes(text(value).toLowerCase());
}

/** The letters of the avatar that stands in for a missing profile picture. */
export function getInitials(name: unknown): string {
  const fullName = text(name || "");
  if (!fullName) return "سارفو";
  const [first = "", second] = fullName.split(" ").filter(Boolean);
  return (second ? leading(first, 1) + leading(second, 1) : leading(first, 2)).toUpperCase();
}

/** Whole characters: half an emoji shows as a broken sign. */
const leading = (name: string, count: number): string => [...name].slice(0, count).join("");

/** Keeps a number, signed amount or phone number in its own order inside Arabic text. */
export function bidiLtr(value: unknown, fallback = "---"): string {
  const content = text(value);
  return content ? `\u2066${content}\u2069` : fallback;
}

/** Keeps a name, page or account in the order of its own language inside Arabic text, such as "مطعم Aden 2". */
export const bidiName = (name: string): string => (name ? `\u2068${name}\u2069` : "");

/** No-break spaces also keep the groups of a number in their order among Arabic words. */
export const unbroken = (written: string): string => written.replaceAll(" ", "\u00a0");

/** The digits in groups of three, also of an incomplete number. */
export const groupedPhone = (phone: string): string => (phone.match(/\d{1,3}/g) ?? []).join(" ");
