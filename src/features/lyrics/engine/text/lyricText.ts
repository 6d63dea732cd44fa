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

export function isBlank(line: string): boolean {
  return line.trim() === "";
}
