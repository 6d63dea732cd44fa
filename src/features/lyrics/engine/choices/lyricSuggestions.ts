import { asList, asRecord, type Values } from "../../../../lib/values";
import type { LyricCorrection } from "../result/assistantResult";
import { OUTPUT_MAX_CHARS } from "../result/reviewPolicies";
import { hasArabicLetter, isArabicWord, lyricLetters } from "../text/arabic";
import { lyricLines } from "../text/lyricText";
import { anchorOf, isInteger, rebuildLyrics, replacementsOf, type WordAddress, wordsOf } from "../text/words";

/** The reviewed lyrics, and readings of single words from which the user can choose. */
export interface LyricReview {
  lyrics: string;
  reviewPolicy?: string;
  suggestions: readonly unknown[];
  textContractVersion?: 11;
}

/** A reading that fits the current lyrics, with the server's other fields. */
export interface LyricSuggestion extends Values, WordAddress {
  id: string;
  original: string;
  replacement: string;
  kind: LyricCorrection["kind"];
  /** The word's line. */
  context: string;
}

const MAX_SUGGESTIONS = 48;
/** Control and invisible characters, Latin letters and digits, and what could be read as markup or a path. */
const FORBIDDEN = /[\u0000-\u001F\u007F-\u009F\u200B-\u200F\u202A-\u202E\u2060-\u206FA-Za-z0-9<>/\\]/;

/**
 * Contract 11 allows up to three words, and readings with the same letters if only the pronunciation differs. Earlier
 * contracts allow a single word with other letters.
 */
function isReadingOf(token: string, replacement: string, kind: unknown, isContract11: boolean): boolean {
  if (replacement === "" || replacement.length > 160) return false;
  if (FORBIDDEN.test(replacement) || !hasArabicLetter(replacement)) return false;
  const hasOtherLetters = lyricLetters(replacement) !== lyricLetters(token);
  if (!isContract11) return hasOtherLetters && !/\s/.test(replacement);
  return (
    replacement === replacement.trim() &&
    replacement.length <= 100 &&
    isArabicWord(replacement.replace(/ /g, "")) &&
    wordsOf(replacement).length <= 3 &&
    replacement.normalize("NFC") !== token.normalize("NFC") &&
    (hasOtherLetters || kind === "pronunciation")
  );
}

function kindOf(kind: unknown, isContract11: boolean): LyricSuggestion["kind"] {
  if (kind === "grammar" || (kind === "pronunciation" && isContract11)) return kind;
  return "spelling";
}

/** The readings that still fit. A line that has changed since the review has none. */
export function availableLyricSuggestions(
  lyrics: string | null | undefined,
  review: LyricReview | null | undefined,
): LyricSuggestion[] {
  const lines = lyricLines(lyrics);
  const reviewedLines = lyricLines(review?.lyrics);
  const isContract11 = review?.textContractVersion === 11;
  const offered: LyricSuggestion[] = [];
  for (const suggestion of asList(review?.suggestions).slice(0, MAX_SUGGESTIONS).map(asRecord)) {
    const { lineId, tokenIndex, original, replacement, kind } = suggestion;
    if (!isInteger(lineId) || !isInteger(tokenIndex) || typeof replacement !== "string") continue;
    const context = lines[lineId];
    const token = wordsOf(reviewedLines[lineId])[tokenIndex];
    if (context === undefined || context !== reviewedLines[lineId]) continue;
    if (token === undefined || token !== original) continue;
    if (!isReadingOf(token, replacement, kind, isContract11)) continue;

    const anchor = anchorOf({ lineId, tokenIndex });
    const readings = offered.filter((other) => anchorOf(other) === anchor);
    const isTheSame = (other: LyricSuggestion) =>
      other.replacement.normalize("NFC") === replacement.normalize("NFC");
    if (readings.some(isTheSame)) continue;
    offered.push({
      ...suggestion,
      lineId,
      tokenIndex,
      original,
      replacement,
      id: readings.length ? `${anchor}:${readings.length + 1}` : anchor,
      context,
      kind: kindOf(kind, isContract11),
    });
  }
  return offered;
}

/**
 * The lyrics with the picked readings, and the review for them; null if none of the ids is offered. Throws a text for
 * the user.
 */
export function applyLyricSuggestions(
  lyrics: string | null | undefined,
  review: LyricReview | null | undefined,
  selectedIds: readonly string[],
  limit = OUTPUT_MAX_CHARS,
): { lyrics: string; review: LyricReview } | null {
  const offered = availableLyricSuggestions(lyrics, review);
  const picks = offered.filter(({ id }) => selectedIds.includes(id));
  const picked = replacementsOf(picks);
  if (picked.size < picks.length) throw new Error("اختر قراءة واحدة فقط لكل كلمة قبل اعتماد التصحيحات.");
  if (!picks.length) return null;

  const corrected = rebuildLyrics(lyricLines(lyrics), picked);
  if (corrected.length > limit) {
    throw new Error("تتجاوز التصحيحات حد الكلمات مع التشكيل. طبّق عددًا أقل منها أو عدّل النص.");
  }
  const open = offered.filter((suggestion) => !picked.has(anchorOf(suggestion)));
  // If several words replace one, the later words of the line move.
  const movedBy = ({ lineId, tokenIndex }: WordAddress) =>
    picks
      .filter((pick) => pick.lineId === lineId && pick.tokenIndex < tokenIndex)
      .reduce((words, pick) => words + wordsOf(pick.replacement).length - 1, 0);
  return {
    lyrics: corrected,
    review: {
      lyrics: corrected,
      suggestions: open.map((one) => ({ ...one, tokenIndex: one.tokenIndex + movedBy(one) })),
      ...(review?.textContractVersion === 11 && { textContractVersion: 11 }),
    },
  };
}
