import { textOf } from "./lyricText";
import { wordsOf } from "./words";

/** Marks that a sung word may carry. The hyphen stands last, so that a pattern's set takes it as it is. */
const PUNCTUATION = "،؛:!؟.?'-";
const SCRIPT = "\\p{Script=Arabic}\\p{M}";
const REPLACEMENT = new RegExp(`^[${SCRIPT}\\p{N} ${PUNCTUATION}]+$`, "u");
const ARABIC_WORD = new RegExp(`^[${SCRIPT}${PUNCTUATION}]+$`, "u");
const FINAL_TA_MARBUTA = new RegExp(`^(.*)ة([${PUNCTUATION}]*)$`);

export function hasArabicLetter(text: string): boolean {
  return /[\u0621-\u064A]/.test(text);
}

/** Without any vowel mark. Composed first, or a hamza written as a mark of its own would go too. */
export function bare(value: unknown): string {
  return textOf(value)
    .normalize("NFC")
    .replace(/[\u0610-\u061A\u064B-\u065F\u0670\u06D6-\u06ED]/g, "");
}

export function withoutArabicDiacritics(value: unknown): string {
  return bare(value).normalize("NFC");
}

/** Without vowel marks, but with the maddah and hamza marks that no letter took in: they count as letters. */
export function lyricLetters(value: unknown): string {
  return textOf(value)
    .normalize("NFC")
    .replace(/[\u0610-\u061A\u064B-\u0652\u0656-\u065F\u0670\u06D6-\u06ED]/g, "");
}

/** Forms of one letter that are often taken for each other, each in one form. */
export function foldHamza(letters: string): string {
  return letters
    .replace(/[أإآٱ]/g, "ا")
    .replace(/ؤ/g, "و")
    .replace(/[ئى]/g, "ي");
}

/** One to three Arabic words that may stand where one word stood. */
export function isReplacementText(value: unknown): value is string {
  return (
    typeof value === "string" &&
    value.length <= 100 &&
    REPLACEMENT.test(value) &&
    hasArabicLetter(value) &&
    wordsOf(value).length <= 3
  );
}

/** A single word; of numbers it may only hold those of the Arabic script. */
export function isArabicWord(value: unknown): value is string {
  return typeof value === "string" && value.length <= 100 && ARABIC_WORD.test(value);
}

/** What stands before and after the ta marbuta that ends a bare word; null when it ends otherwise. */
export function atFinalTaMarbuta(bareWord: string): { stem: string; marks: string } | null {
  const found = FINAL_TA_MARBUTA.exec(bareWord);
  return found && { stem: found[1] ?? "", marks: found[2] ?? "" };
}
