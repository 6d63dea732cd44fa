import { lineParts } from "./lineParts";
import type { LyricWord } from "./types";
import { wordPieces } from "./wordPieces";

export interface SungWord {
  text: string;
  startS: number;
  /** The beginning of the next word if that follows at once. */
  endS: number;
}

/** The words that are shown together. */
export interface SongLine {
  words: readonly SungWord[];
  startS: number;
  endS: number;
  /** When the line must have disappeared. */
  goneS: number;
  /** True if the previous line is shown until this one begins. */
  takesOver: boolean;
}

type SizeOf = (words: readonly SungWord[]) => number;

/** A shorter silence counts as part of the singing. */
const BREATH_S = 0.4;
/** During a longer silence nothing is shown, even within a line. */
const MAX_PAUSE_S = 2.5;

/**
 * The song's lines as they are shown, one after the other. With `wordByWord`, each word is a line of its own. `sizeOf`
 * returns the size at which words fit into the picture together, as a share of the wanted size.
 */
export function songLines(given: readonly LyricWord[], wordByWord: boolean, sizeOf: SizeOf): SongLine[] {
  const words = withOwnTimes(given).flatMap((word) =>
    wordPieces(word, (text) => sizeOf([{ ...word, text }])),
  );
  const lines: SungWord[][] = [[]];
  words.forEach(({ word, startS, endS, lineEnd }, index) => {
    const next = words[index + 1];
    const silence = next ? next.startS - endS : Infinity;
    const sungUntil = next && silence < BREATH_S ? Math.max(startS, next.startS) : endS;
    lines.at(-1)?.push({ text: word, startS, endS: sungUntil });
    if (next && (lineEnd || wordByWord || silence > MAX_PAUSE_S)) lines.push([]);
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

/** Words with the same start were only timed together. Each gets an equal part of their time. */
function withOwnTimes(words: readonly LyricWord[]): LyricWord[] {
  const timedTogether: LyricWord[][] = [];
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
