import { isBlank } from "../text/lyricText";
import { sourceHeading } from "./sourceHeading";

/** Lyrics read line by line: which lines are sung, and which are headings that the person typed. */
export function readSungBody(lyrics: string) {
  const lines = lyrics.split("\n");
  const headings = lines.map(sourceHeading);
  const sungLines = lines.flatMap((line, lineId) => (headings[lineId] || isBlank(line) ? [] : [lineId]));
  return {
    lines,
    headings,
    sungLines,
    /** The first sung line from there on; the number of lines when there is none. */
    nextSung: (from: number) => sungLines.find((lineId) => lineId >= from) ?? lines.length,
    withoutHeadings: lines.map((line, lineId) => (headings[lineId] ? "" : line)).join("\n"),
  };
}

export type SungBody = ReturnType<typeof readSungBody>;
