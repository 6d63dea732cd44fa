import { singleSpaced } from "../../../../lib/text";

/** The text itself; a missing value, or one that is no text, counts as the empty text. */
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

/** However its blanks and lines are set. */
export const isSameLyrics = (lyrics: unknown, others: unknown): boolean =>
  singleSpaced(lyrics) === singleSpaced(others);

/** What a result takes the place of: the very lyrics that it was made for, unless the person has written others since. */
export const replacedLyrics = (lyrics: string, originalLyrics: unknown): string =>
  isBlank(lyrics) || isSameLyrics(lyrics, originalLyrics) ? textOf(originalLyrics) : lyrics;

export function isBlank(line: string): boolean {
  return line.trim() === "";
}
