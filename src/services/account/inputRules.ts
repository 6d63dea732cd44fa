/*
 * Turns typed or pasted text into the phone numbers, names and passwords that an account may have,
 * and decides which error texts a user sees. Phone input is first reduced to digits, then brought
 * to one form per country, and the phone validity checks expect that form. The name checks
 * normalise their input themselves. The Yemeni patterns, the country guess and the error text are
 * all built from the operators' prefix list, so a change there reaches each of them.
 */
import { digitsOnly, isForUser, singleSpaced, text } from "../../lib/text";
import { findWrittenPhones } from "../../lib/writtenPhones";
import { getWorkerBaseUrl } from "../requests/config";
import { PHONE_PREFIXES } from "../telecom/operators";
import type { AuthCountry } from "./constants";

export { toLatinDigits } from "../../lib/text";

const ARABIC_LETTERS = "\\u0621-\\u063A\\u0641-\\u064A";
const ARABIC_MARKS = "\\u064B-\\u065F\\u0670";
const LOCAL_DIGITS = "\\u0660-\\u0669\\u06F0-\\u06F9";

const SAUDI_PHONE = /^9665\d{8}$/;

/** The operators' prefixes. Those of modems, which can't register, begin with 1. */
const YEMENI_PREFIXES = PHONE_PREFIXES.filter((prefix) => !prefix.startsWith("1")).sort();
const YEMENI_NUMBER = `(?:${YEMENI_PREFIXES.join("|")})\\d{7}`;
/**
 * Captures the number without its code or zero: with 77 among the prefixes, 967771234567 gives
 * 771234567.
 */
const YEMENI_MOBILE = new RegExp(`^(?:0?967)?0?(${YEMENI_NUMBER})$`);
const REGISTRABLE = new RegExp(`^${YEMENI_NUMBER}$`);
const SAUDI_MOBILE = /^(?:966|0)?5[013-9]\d{7}$/;

/** The mobile number in a typed or pasted text, the last one if there are several; empty if there is none. */
export function writtenAuthPhone(input: unknown): string {
  const phones = findWrittenPhones(input, (groups) => {
    const digits = groups.join("");
    // A Yemeni number comes back without its code, but a Saudi one keeps the 0 or 966 it was
    // written with, from which later steps tell its country.
    return YEMENI_MOBILE.exec(digits)?.[1] ?? (SAUDI_MOBILE.test(digits) ? digits : "");
  });
  return phones.at(-1)?.phone ?? "";
}

function phoneDigits(input: unknown): string {
  // A number that is still being typed matches no full pattern, so its bare digits are used
  // instead.
  return writtenAuthPhone(input) || digitsOnly(input);
}

function withoutLeadingZeros(digits: string): string {
  return digits.replace(/^00/, "");
}

/** Nine digits for Yemen, "9665" and eight digits for Saudi Arabia, else the empty text. */
export function normalizeAuthPhone(input: unknown, country?: string): string {
  const digits = withoutLeadingZeros(phoneDigits(input));
  const home = text(country).toLowerCase();
  const isSaudi = ["sa", "saudi", "saudi_arabia"].includes(home);
  // An unknown country is refused, while an empty one is treated as Yemen, except that a full 9665
  // number is still accepted below.
  if (!isSaudi && home !== "" && home !== "ye") return "";

  if (SAUDI_PHONE.test(digits)) return home === "ye" ? "" : digits;
  if (isSaudi) {
    // The zero goes only if a complete number follows: 0501234567 becomes 501234567 and is
    // returned as 966501234567.
    const local = digits.replace(/^0(?=5\d{8}$)/, "");
    return /^5\d{8}$/.test(local) ? `966${local}` : "";
  }
  // The lookahead protects a nine-digit number that itself begins with 967; only twelve digits
  // lose the code.
  const local = digits.replace(/^967(?=\d{9}$)/, "");
  return /^\d{9}$/.test(local) ? local : "";
}

/** At the sign-in, the form of the number shows its country. */
export function normalizeLoginPhone(input: unknown): string {
  const digits = withoutLeadingZeros(phoneDigits(input));
  // Nine digits that begin with 5 but have neither 0 nor 966 before them are taken as Yemeni here.
  return normalizeAuthPhone(digits, SAUDI_PHONE.test(digits) || /^05\d{8}$/.test(digits) ? "sa" : "ye");
}

export function countryForAuthPhone(phone: string): AuthCountry {
  return SAUDI_PHONE.test(phone) ? "sa" : "ye";
}

/** The content of the sign-in's phone field after an edit: the number's country, and the digits without its code. */
export function authPhoneField(
  input: unknown,
  fallbackCountry: AuthCountry = "ye",
): { country: AuthCountry; phone: string } {
  const digits = phoneDigits(input);
  const international = withoutLeadingZeros(digits);
  // Up to nine digits may be a local number, so a code is cut off only from the tenth digit on:
  // 9665012345 leaves 5012345.
  if (international.length > 9) {
    if (international.startsWith("966")) return { country: "sa", phone: international.slice(3) };
    if (international.startsWith("967")) return { country: "ye", phone: international.slice(3) };
  }
  if (digits.startsWith("05")) return { country: "sa", phone: digits.slice(1) };
  if (YEMENI_PREFIXES.includes(digits.slice(0, 2))) return { country: "ye", phone: digits };
  if (/^5[013-9]/.test(digits)) return { country: "sa", phone: digits };
  // Too few digits to tell, or an unknown prefix, so the country chosen before stays.
  return { country: fallbackCountry, phone: digits };
}

export function isValidRegistrationPhone(phone: string, country: string): boolean {
  if (country === "ye") return REGISTRABLE.test(phone);
  return country === "sa" && /^9665[013-9]\d{7}$/.test(phone);
}

/** The error text for the user; empty if the number is valid. */
export function registrationPhoneError(input: unknown, country: string): string {
  if (isValidRegistrationPhone(normalizeAuthPhone(input, country), country)) return "";
  return country === "sa"
    ? "أدخل رقم جوال سعودي صحيحًا من 9 أرقام دون الصفر، أو بصيغة 05."
    : `أدخل رقمًا يمنيًا من 9 أرقام يبدأ بـ${YEMENI_PREFIXES.join(" أو ")}.`;
}

/**
 * Looser than the check at registration: any nine digits pass, whatever their prefix.
 */
export function isValidAuthPhone(phone: string): boolean {
  return /^\d{9}$/.test(phone) || SAUDI_PHONE.test(phone);
}

/**
 * `LETTER` and `DIGIT` have no g flag, because `test` would then start from where the last match
 * ended.
 */
const LETTER = new RegExp(`[A-Za-z${ARABIC_LETTERS}]`);
const DIGIT = new RegExp(`[0-9${LOCAL_DIGITS}]`);

export function isValidAuthPassword(password: string): boolean {
  return password.length >= 8 && password.length <= 128 && LETTER.test(password) && DIGIT.test(password);
}

const TATWEEL = /\u0640/g;
const NAME_WORD = new RegExp(`^[${ARABIC_LETTERS}\\u066E-\\u06D3${ARABIC_MARKS}]+$`);
const MARKS = new RegExp(`[${ARABIC_MARKS}]`, "g");

export function normalizeArabicFullName(name: unknown): string {
  return singleSpaced(text(name).replace(TATWEEL, "")).slice(0, 120);
}

/** Four to eight Arabic words of at least two letters. */
export function isValidArabicFullName(name: unknown): boolean {
  const words = normalizeArabicFullName(name).split(" ");
  if (words.length < 4 || words.length > 8) return false;
  // Marks don't count as letters, so one letter with a vowel sign is still too short.
  return words.every((word) => NAME_WORD.test(word) && word.replace(MARKS, "").length >= 2);
}

const CONTROL_CHARACTERS = /[\u0000-\u001F\u007F]/g;
const NAMING_CHARACTER = new RegExp(`[A-Za-z0-9${ARABIC_LETTERS}]`);

export function normalizeBusinessName(name: unknown): string {
  return singleSpaced(text(name).replace(CONTROL_CHARACTERS, " ")).slice(0, 80);
}

export function isValidBusinessName(name: unknown): boolean {
  const normalized = normalizeBusinessName(name);
  return normalized.length >= 2 && NAMING_CHARACTER.test(normalized);
}

/**
 * Kept in lower case, since they are searched for as parts of the lowered message: "econn" also
 * finds "ECONNRESET".
 */
const TECHNICAL_WORDS = [
  "http://",
  "https://",
  "بوابة التطبيق",
  "السيرفر",
  "server",
  "worker",
  "failed to fetch",
  "network request failed",
  "typeerror",
  "aborterror",
  "timeout",
  "timed out",
  "econn",
  "enotfound",
  "refused",
  "stack",
  "trace",
];

/** The message; the fallback if it is technical or not Arabic. */
export function sanitizeAuthError(
  message: unknown,
  fallback = "تعذر إكمال الطلب. تحقق من الإنترنت وحاول مرة أخرى.",
): string {
  const shown = singleSpaced(message);
  const lowered = shown.toLowerCase();
  const serverHost = new URL(getWorkerBaseUrl()).hostname;
  const isTechnical = [serverHost, ...TECHNICAL_WORDS].some((word) => lowered.includes(word));
  return isForUser(shown) && !isTechnical ? shown : fallback;
}
