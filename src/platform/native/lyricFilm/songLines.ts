import { lineParts } from "./lineParts";
import type { FilmWord } from "./types";
import { wordPieces } from "./wordPieces";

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

type SizeOf = (words: readonly SungWord[]) => number;

/** A shorter silence belongs to the singing. */
const BREATH_S = 0.4;
/** Nothing stands there during a longer one, not even within a line. */
const LONGEST_PAUSE_S = 2.5;

/**
 * The song's lines as they are shown, one after the other; with `wordByWord`, each of its words stands alone. `sizeOf`
 * says how large words can stand in the picture together, 1 being as large as wanted.
 */
export function songLines(given: readonly FilmWord[], wordByWord: boolean, sizeOf: SizeOf): SongLine[] {
  const words = withOwnTimes(given).flatMap((word) =>
    wordPieces(word, (text) => sizeOf([{ ...word, text }])),
  );
  const lines: SungWord[][] = [[]];
  words.forEach(({ word, startS, endS, lineEnd }, index) => {
    const next = words[index + 1];
    const silence = next ? next.startS - endS : Infinity;
    const sungUntil = next && silence < BREATH_S ? Math.max(startS, next.startS) : endS;
    lines.at(-1)?.push({ text: word, startS, endS: sungUntil });
    if (next && (lineEnd || wordByWord || silence > LONGEST_PAUSE_S)) lines.push([]);
  });

  const timed = lines
    .flatMap((line) => lineParts(line, sizeOf))
    .flatMap((line) => {
      const [first, last] = [line[0], line.at(-1)];
      return first && last ? [{ words: line, startS: first.startS, endS: last.endS }] : [];
    });
  return timed.map((line, index) => ({
    ...line,
    goneS: Math.min(line.endS + BREATH_S, timed[index + 1]?.startS ?? Infinity),
    takesOver: line.startS - (timed[index - 1]?.endS ?? -Infinity) <= BREATH_S,
  }));
}

/** Words that were timed only together share their time. */
function withOwnTimes(words: readonly FilmWord[]): FilmWord[] {
  const timedTogether: FilmWord[][] = [];
  for (const word of words) {
    const last = timedTogether.at(-1);
    if (last?.[0]?.startS === word.startS) last.push(word);
    else timedTogether.push([word]);
  }
  return timedTogether.flatMap((group) => {
    const { startS = 0 } = group[0] ?? {};
    const each = ((group.at(-1)?.endS ?? startS) - startS) / group.length;
    const startOf = (place: number) => startS + place * each;
    return group.map((word, place) => ({ ...word, startS: startOf(place), endS: startOf(place + 1) }));
  });
}
