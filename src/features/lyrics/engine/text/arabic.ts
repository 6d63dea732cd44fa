import { textOf } from "./lyricText";
import { wordsOf } from "./words";

/**
 * Punctuation that a sung word may have. The hyphen is last, so that it has no special meaning in a character class.
 */
const PUNCTUATION = "،؛:!؟.?'-";
const SCRIPT = "\\p{Script=Arabic}\\p{M}";
const REPLACEMENT = new RegExp(`^[${SCRIPT}\\p{N} ${PUNCTUATION}]+$`, "u");
const ARABIC_WORD = new RegExp(`^[${SCRIPT}${PUNCTUATION}]+$`, "u");
const FINAL_TA_MARBUTA = new RegExp(`^(.*)ة([${PUNCTUATION}]*)$`);

export function hasArabicLetter(text: string): boolean {
  return /[\u0621-\u064A]/.test(text);
}

/**
 * The text without vowel marks. It is composed first: otherwise, a hamza that is written as a separate mark would be
 * removed, too.
 */
export function bare(value: unknown): string {
  return textOf(value)
    .normalize("NFC")
    .replace(/[\u0610-\u061A\u064B-\u065F\u0670\u06D6-\u06ED]/g, "");
}

export function withoutArabicDiacritics(value: unknown): string {
  return bare(value).normalize("NFC");
}

/**
 * The text without vowel marks. Maddah and hamza marks that can't be combined with a letter stay, as they count as
 * letters.
 */
export function lyricLetters(value: unknown): string {
  return textOf(value)
    .normalize("NFC")
    .replace(/[\u0610-\u061A\u064B-\u0652\u0656-\u065F\u0670\u06D6-\u06ED]/g, "");
}

/** Writes all forms of a letter that are often confused in the same way. */
export function foldHamza(letters: string): string {
  return letters
    .replace(/[أإآٱ]/g, "ا")
    .replace(/ؤ/g, "و")
    .replace(/[ئى]/g, "ي");
}

/** True for one to three Arabic words, which may replace a single word. */
export function isReplacementText(value: unknown): value is string {
  return (
    typeof value === "string" &&
    value.length <= 100 &&
    REPLACEMENT.test(value) &&
    hasArabicLetter(value) &&
    wordsOf(value).length <= 3
  );
}

/** True for a single word. Its digits must be those of the Arabic script. */
export function isArabicWord(value: unknown): value is string {
  return typeof value === "string" && value.length <= 100 && ARABIC_WORD.test(value);
}

/** Splits a bare word at its final ta marbuta into the stem before it and the marks after it. Null if it has none. */
export function atFinalTaMarbuta(bareWord: string): { stem: string; marks: string } | null {
  const found = FINAL_TA_MARBUTA.exec(bareWord);
  return found && { stem: found[1] ?? "", marks: found[2] ?? "" };
}
