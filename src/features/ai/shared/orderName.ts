import { singleSpaced } from "../../../lib/text";

const MAX_CHARS = 60;

const firstChars = (words: string, count: number): string =>
  Array.from(singleSpaced(words)).slice(0, count).join("");

/** The first words of a text, with "…" if there are more. */
export function shortened(words: string, maxChars: number): string {
  const start = firstChars(words, maxChars);
  return start === singleSpaced(words) ? start : `${start.trimEnd()}…`;
}

/** How the app names an order made of free text: its kind and its first words. */
export function orderName(kind: string, words: string): string {
  const firstWords = firstChars(words, MAX_CHARS);
  return firstWords ? `${kind} «${firstWords}»` : kind;
}

/** For a notice that is shown while the form has another order. */
export const withOrderName = (name: string, notice: string): string => notice && `${name}:\n${notice}`;
