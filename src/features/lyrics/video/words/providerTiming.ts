import { asRecord } from "../../../../lib/values";
import { displayForm, matchingKey } from "./wordForms";

/** A piece of the sung text with its time, as the music provider sends it. */
export interface LyricTimingWord {
  /** May contain labels in brackets, spaces and line breaks. */
  word: string;
  /** Seconds from the start of the track. */
  startS: number | string;
  endS: number | string;
}

export interface LyricDisplayWord {
  word: string;
  /** Seconds from the start of the track. */
  startS: number;
  endS: number;
  /** The last one of its line. */
  lineEnd: boolean;
}

const MAX_PIECE_LENGTH = 200;
const MAX_TRACK_S = 600;

/** Null if the piece is invalid. */
function readPiece(piece: unknown) {
  const { word, startS, endS } = asRecord(piece);
  const start = Number(startS);
  const end = Number(endS);
  if (typeof word !== "string" || word.length > MAX_PIECE_LENGTH) return null;
  return start >= 0 && end >= start && end < MAX_TRACK_S ? { word, start, end } : null;
}

/**
 * Joins the provider's pieces into words. A word ends at a space, not at the end of a piece. Texts in brackets are
 * labels, which aren't sung. Null if the timing is invalid.
 */
export function joinProviderTiming(
  timing: readonly LyricTimingWord[],
): { words: LyricDisplayWord[]; hasLineBreaks: boolean } | null {
  const words: LyricDisplayWord[] = [];
  let pending: { text: string; startS: number; endS: number } | null = null;
  let openBrackets = 0;
  let hasLineBreaks = false;

  function closeWord(lineEnd: boolean): void {
    const closed = pending;
    pending = null;
    if (closed && matchingKey(closed.text)) {
      words.push({ word: displayForm(closed.text), startS: closed.startS, endS: closed.endS, lineEnd });
      return;
    }
    const last = words.at(-1);
    if (lineEnd && last) last.lineEnd = true;
  }

  for (const piece of timing) {
    const read = readPiece(piece);
    if (!read) return null;
    for (const character of read.word) {
      if (character === "[") openBrackets += 1;
      else if (character === "]" && openBrackets > 0) openBrackets -= 1;
      else if (openBrackets > 0) continue;
      else if (/\s/.test(character)) {
        const isLineBreak = character === "\n" || character === "\r";
        hasLineBreaks ||= isLineBreak;
        closeWord(isLineBreak);
      } else {
        pending ??= { text: "", startS: read.start, endS: read.end };
        pending.text += character;
        pending.endS = Math.max(pending.endS, read.end);
      }
    }
  }
  closeWord(true);
  return openBrackets > 0 ? null : { words, hasLineBreaks };
}
