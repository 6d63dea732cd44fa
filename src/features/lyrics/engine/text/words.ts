import { asRecord } from "../../../../lib/values";

/**
 * Names a word by its line and its place in that line. Both are counted from 0 in the lyrics that the order was made
 * for. Words are separated by white space.
 */
export interface WordAddress {
  lineId: number;
  tokenIndex: number;
}

/** The replacements of words, by the words' anchors. */
export type Replacements = ReadonlyMap<string, string>;

export function isInteger(value: unknown): value is number {
  return typeof value === "number" && Number.isInteger(value);
}

export function wordsOf(line: string | undefined): string[] {
  return line?.match(/\S+/g) ?? [];
}

/** The word at an unchecked address; undefined if there is none. */
export function wordAt(words: readonly (readonly string[])[], lineId: unknown, tokenIndex: unknown) {
  return isInteger(lineId) && isInteger(tokenIndex) ? words[lineId]?.[tokenIndex] : undefined;
}

export function anchorOf({ lineId, tokenIndex }: { lineId?: unknown; tokenIndex?: unknown }): string {
  return `${lineId}:${tokenIndex}`;
}

export function replacementsOf(corrections: readonly unknown[]): Replacements {
  const replacements = new Map<string, string>();
  for (const correction of corrections.map(asRecord)) {
    const { replacement } = correction;
    if (typeof replacement === "string") replacements.set(anchorOf(correction), replacement);
  }
  return replacements;
}

/** The line's words with their replacements. A replacement of several words is one entry. */
export function replacedWords(
  line: string | undefined,
  lineId: number,
  replacements: Replacements,
): string[] {
  return wordsOf(line).map((word, tokenIndex) => replacements.get(anchorOf({ lineId, tokenIndex })) ?? word);
}

/** The lyrics with the replacements; the white space between words stays as it was. */
export function rebuildLyrics(lines: readonly string[], replacements: Replacements): string {
  return lines
    .map((line, lineId) => {
      const words = replacedWords(line, lineId, replacements);
      return line
        .split(/\S+/)
        .map((gap, position) => gap + (words[position] ?? ""))
        .join("");
    })
    .join("\n");
}
