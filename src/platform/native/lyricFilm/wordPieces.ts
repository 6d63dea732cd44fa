import type { FilmWord } from "./types";

/** Letters. Hardly a word is longer, however long it is sung. */
const LONG = 20;
/** Of the wanted size. Smaller than that nobody can read it. */
const SMALLEST = 0.5;

/** A word that is too long for the picture, as where blanks are missing, in pieces that share its time. */
export function wordPieces(whole: FilmWord, sizeOf: (text: string) => number): FilmWord[] {
  const letters = [...whole.word];
  const size = letters.length > LONG ? sizeOf(whole.word) : 1;
  if (size >= SMALLEST) return [whole];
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
