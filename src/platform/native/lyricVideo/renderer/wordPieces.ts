import type { LyricWord } from "./types";

/** In letters. Hardly any word is longer, even if a singer stretches it. */
const LONG = 20;
/** As a share of the wanted size. Smaller words can't be read. */
const MIN_SIZE = 0.5;

/** Splits a word that is too long for the picture, for example because spaces are missing. The pieces share its time. */
export function wordPieces(whole: LyricWord, sizeOf: (text: string) => number): LyricWord[] {
  const letters = [...whole.word];
  const size = letters.length > LONG ? sizeOf(whole.word) : 1;
  if (size >= MIN_SIZE) return [whole];
  const count = Math.ceil(1 / size);
  const each = (whole.endS - whole.startS) / count;
  const cut = (piece: number) => Math.round((piece * letters.length) / count);
  return Array.from({ length: count }, (_, piece) => ({
    word: letters.slice(cut(piece), cut(piece + 1)).join(""),
    startS: whole.startS + piece * each,
    endS: whole.startS + (piece + 1) * each,
    lineEnd: whole.lineEnd && piece === count - 1,
  }));
}
