import type { FilmWord } from "./types";

export interface SungWord {
  text: string;
  startS: number;
  /** Up to the next word where that follows at once. */
  endS: number;
}

/** What stands in the picture at one time. */
export interface SongLine {
  words: readonly SungWord[];
  startS: number;
  endS: number;
  /** When nothing of it may be seen any more. */
  goneS: number;
  /** The line before it stands there until it begins. */
  takesOver: boolean;
}

/** A shorter silence belongs to the singing. */
const BREATH_S = 0.4;
/** Nothing stands there during a longer one, not even within a line. */
const LONGEST_PAUSE_S = 2.5;

/** The song's lines; with `wordByWord`, each of its words stands alone. */
export function songLines(words: readonly FilmWord[], wordByWord: boolean): SongLine[] {
  const lines: SungWord[][] = [[]];
  words.forEach(({ word, startS, endS, lineEnd }, index) => {
    const next = words[index + 1];
    const silence = next ? next.startS - endS : Infinity;
    const sungUntil = next && silence < BREATH_S ? Math.max(startS, next.startS) : endS;
    lines.at(-1)?.push({ text: word, startS, endS: sungUntil });
    if (next && (lineEnd || wordByWord || silence > LONGEST_PAUSE_S)) lines.push([]);
  });

  const timed = lines.flatMap((line) => {
    const [first, last] = [line[0], line.at(-1)];
    return first && last ? [{ words: line, startS: first.startS, endS: last.endS }] : [];
  });
  return timed.map((line, index) => ({
    ...line,
    goneS: Math.min(line.endS + BREATH_S, timed[index + 1]?.startS ?? Infinity),
    takesOver: line.startS - (timed[index - 1]?.endS ?? -Infinity) <= BREATH_S,
  }));
}
