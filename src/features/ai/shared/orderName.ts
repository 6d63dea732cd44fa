import { singleSpaced } from "../../../lib/text";

const MAX_CHARS = 60;

/** How the app names an order made of free text: its kind and its first words. */
export function orderName(kind: string, words: string): string {
  const firstWords = Array.from(singleSpaced(words)).slice(0, MAX_CHARS).join("");
  return firstWords ? `${kind} «${firstWords}»` : kind;
}

/** For a notice that is shown while the form has another order. */
export const withOrderName = (name: string, notice: string): string => notice && `${name}:\n${notice}`;
