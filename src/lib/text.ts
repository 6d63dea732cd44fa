const LOCAL_DIGITS = /[\u0660-\u0669\u06F0-\u06F9]/g;

/** The value as trimmed text; "" if it is absent or null. */
export function text(value: unknown): string {
  return value === undefined || value === null ? "" : String(value).trim();
}

/** Arabic-Indic and Persian digits become 0 to 9; nothing else changes. */
export function toLatinDigits(value: unknown): string {
  const source = value === undefined || value === null ? "" : String(value);
  return source.replace(LOCAL_DIGITS, (digit) => String(digit.charCodeAt(0) & 0xf));
}

const LETTER_VARIANTS: Readonly<Record<string, string>> = { أ: "ا", إ: "ا", آ: "ا", ة: "ه", ى: "ي", ـ: "" };

/** Replaces letters and digits that people write in several ways by one form of each. */
export function unifySpelling(value: unknown): string {
  return toLatinDigits(value).replace(/[أإآةىـ]/g, (letter) => LETTER_VARIANTS[letter] ?? letter);
}

export function digitsOnly(value: unknown): string {
  return toLatinDigits(value).replace(/\D/g, "");
}

/** The numbers between other characters, in Latin digits. */
export function digitGroups(value: unknown): string[] {
  return toLatinDigits(value).match(/\d+/g) ?? [];
}

export function lastNineDigits(value: unknown): string {
  return digitsOnly(value).slice(-9);
}

export function stripHash(value: unknown): string {
  return text(value).replace(/^#+/, "").trim();
}

/** Invisible, but copied along with a text. Without the joiners U+200C and U+200D, which shape letters and emoji. */
const INVISIBLE = /[\u00AD\u061C\u180E\u200B\u200E\u200F\u202A-\u202E\u2060-\u206F\uFEFF]/g;

/** All characters that `visibleText` changes, and a few more. Replacing takes the phone's engine five times as long. */
const MAY_BE_UNSEEN = /[\u00A0\u00AD\u061C\u1680\u180E\u2000-\u206F\u3000\uFEFF]/;

/** The text as the user sees it, without the invisible marks of the place from which it was pasted. */
export function visibleText(value: unknown): string {
  const typed = text(value);
  if (!MAY_BE_UNSEEN.test(typed)) return typed;
  return text(typed.replace(INVISIBLE, "").replace(/\p{Zs}/gu, " "));
}

/** An id, link or address as the user sees it. They have no spaces, but pasted ones are often grouped or wrapped. */
export function withoutSpaces(value: unknown): string {
  return text(value).replace(/[\s\p{Cf}]/gu, "");
}

const NUMBER = /^[+\p{Nd}\s().-]+$/u;
const LINK_OR_EMAIL = /^(https?:|www\.|[\w.-]+\.\w+\s*\/|[^\s@]+@[^@]+\.)/i;

/** Links, numbers and e-mail addresses lose their spaces. A name keeps them: "AhmedAli" may be a stranger's account. */
export function withoutPastedSpaces(value: unknown): string {
  const written = visibleText(value);
  return NUMBER.test(written) || LINK_OR_EMAIL.test(written) ? withoutSpaces(written) : written;
}

export function singleSpaced(value: unknown): string {
  return text(value).replace(/\s+/g, " ");
}

/** A proxy or a network's sign-in replies with a web page in the server's place. */
export const isWebPage = (message: string): boolean => /<[!/a-z]/i.test(message);

/** Every text for the user is Arabic. One without Arabic letters comes from a library, the system or a proxy. */
export function isForUser(message: string): boolean {
  return /[\u0621-\u064A]/.test(message) && !isWebPage(message);
}

/** The first value whose trimmed text is not empty, as that text. */
export function firstText(...values: unknown[]): string {
  return values.map(text).find(Boolean) ?? "";
}
