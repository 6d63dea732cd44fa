import { isBlank } from "../text/lyricText";
import { sourceHeading } from "./sourceHeading";

/** Divides lyrics into the lines that are sung and the headings that the user typed. */
export function readSungBody(lyrics: string) {
  const lines = lyrics.split("\n");
  const headings = lines.map(sourceHeading);
  const sungLines = lines.flatMap((line, lineId) => (headings[lineId] || isBlank(line) ? [] : [lineId]));
  return {
    lines,
    headings,
    sungLines,
    /** The first sung line at or after `from`; the number of lines if there is none. */
    nextSung: (from: number) => sungLines.find((lineId) => lineId >= from) ?? lines.length,
    withoutHeadings: lines.map((line, lineId) => (headings[lineId] ? "" : line)).join("\n"),
  };
}

export type SungBody = ReturnType<typeof readSungBody>;
