import { asRecord, ownValue } from "../../../../lib/values";
import type { AssistantResult } from "../result/assistantResult";
import { OUTPUT_MAX_CHARS } from "../result/reviewPolicies";
import { foldHamza, lyricLetters } from "../text/arabic";
import { lyricLines, lyricText } from "../text/lyricText";
import { anchorOf, rebuildLyrics, wordAt, wordsOf } from "../text/words";
import { inStanzas, withHeadings } from "./changedForm";

const TRANSPOSED: Readonly<Record<string, string>> = { محكل: "مكحل" };
const MAX_CORRECTIONS = 48;

/** True if the replacement is the same word, except for forms of a letter that are often confused. */
export function spellingRepair(token: string, replacement: string): boolean {
  const before = lyricLetters(token);
  const after = lyricLetters(replacement);
  return foldHamza(before) === foldHamza(after) || ownValue(TRANSPOSED, before) === after;
}

/** The lyrics with single-word spelling corrections; null if one of them isn't allowed. */
function correctedLyrics(originalLyrics: string, corrections: unknown): string | null {
  if (!Array.isArray(corrections) || corrections.length > MAX_CORRECTIONS) return null;
  const lines = lyricLines(originalLyrics);
  const words = lines.map(wordsOf);
  const replacements = new Map<string, string>();
  for (const correction of corrections.map(asRecord)) {
    const { lineId, tokenIndex, original, replacement, kind, confidence } = correction;
    const token = wordAt(words, lineId, tokenIndex);
    const anchor = anchorOf(correction);
    if (token === undefined || replacements.has(anchor)) return null;
    if (kind !== "spelling" || confidence !== "high") return null;
    if (typeof replacement !== "string" || !/^\S+$/.test(replacement)) return null;
    if (lyricLetters(original) !== lyricLetters(token) || !spellingRepair(token, replacement)) return null;
    replacements.set(anchor, replacement);
  }
  return rebuildLyrics(lines, replacements);
}

/** Vowel marks may differ anywhere; letters and lines may not. */
function hasCorrectedLetters(originalLyrics: string, lyrics: string, corrections: unknown): boolean {
  const corrected = correctedLyrics(originalLyrics, corrections);
  return corrected !== null && lyricLetters(corrected) === lyricLetters(lyricText(lyrics));
}

/**
 * Verifies results of contracts 2 to 5. The lyrics must be exactly the original ones with the result's own corrections
 * and changes.
 */
export function verifiesSpellingReview(
  originalLyrics: string,
  resultLyrics: string,
  result: AssistantResult | null | undefined,
): boolean {
  const { textContractVersion: contract, corrections, bodyLyrics, ...form } = result ?? {};
  if (contract === 2 || contract === 4) return hasCorrectedLetters(originalLyrics, resultLyrics, corrections);
  if (contract !== 3 && contract !== 5) return false;
  if (typeof bodyLyrics !== "string") return false;
  if (!hasCorrectedLetters(originalLyrics, bodyLyrics, corrections)) return false;

  const lines = lyricLines(bodyLyrics);
  if (contract === 3) return withHeadings(lines, form.sections) === lyricText(resultLyrics);
  const expected = inStanzas(lines, form.joinAfterLine, form.stanzaBeforeLine);
  return expected === lyricText(resultLyrics) && expected.length <= OUTPUT_MAX_CHARS;
}
