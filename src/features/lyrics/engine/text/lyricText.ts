import { singleSpaced } from "../../../../lib/text";

/** The value if it is a text, else an empty text. */
export function textOf(value: unknown): string {
  return typeof value === "string" ? value : "";
}

/** The text with every kind of line break written as LF. */
export function lyricText(value: unknown): string {
  return textOf(value).replace(/\r\n?/g, "\n");
}

/** A text without line breaks is one line; a line break at the end opens a last, empty one. */
export function lyricLines(value: unknown): string[] {
  return lyricText(value).split("\n");
}

/** Ignores differences in spaces and line breaks. */
export const isSameLyrics = (lyrics: unknown, others: unknown): boolean =>
  singleSpaced(lyrics) === singleSpaced(others);

/** The text that a result replaces: the lyrics that it was made for, unless the user has written others since. */
export const replacedLyrics = (lyrics: string, originalLyrics: unknown): string =>
  isBlank(lyrics) || isSameLyrics(lyrics, originalLyrics) ? textOf(originalLyrics) : lyrics;

export function isBlank(line: string): boolean {
  return line.trim() === "";
}
