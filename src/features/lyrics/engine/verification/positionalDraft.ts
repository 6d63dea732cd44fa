/*
 * Makes the lyrics again from the original and the result's own corrections, and accepts the
 * result only if both its body and its final lyrics are the same. The corrections are checked one
 * by one under the rule of the contract and then applied together. The body must match before
 * anything is made from it: contract 7 is then checked for added headings, and later contracts are
 * rendered with labels and compared.
 */
import { asList, asRecord } from "../../../../lib/values";
import { isWordEdit, type SentCorrection, writesFinalHeh } from "../corrections/correctionRule";
import { safeContextualEdit } from "../corrections/safeContextualEdit";
import { safeDirectReviewEdit } from "../corrections/safeDirectReviewEdit";
import { safePerformanceEdit } from "../corrections/safePerformanceEdit";
import { renderContextualPerformance } from "../performance/renderContextualPerformance";
import { renderPerformance } from "../performance/renderPerformance";
import { renderPerformanceV9 } from "../performance/renderPerformanceV9";
import type { AssistantResult } from "../result/assistantResult";
import { assistantOutputLimit, isDirectReviewPolicy } from "../result/reviewPolicies";
import { hasArabicLetter, withoutArabicDiacritics } from "../text/arabic";
import { lyricLines, textOf } from "../text/lyricText";
import { anchorOf, rebuildLyrics, wordAt, wordsOf } from "../text/words";
import { isBodyWithHeadings } from "./changedForm";

const MAX_CORRECTIONS = 2500;

/** A direct review must report every line with Arabic letters, and leave the user nothing to choose. */
function accountsForEveryLine(lines: readonly string[], result: AssistantResult): boolean {
  const { qualityTier, suggestions, reviewedLineIds } = result;
  // For four lines of which the second is empty, this is [0, 2, 3]. The comparison by position
  // below also refuses another order or a repeated index.
  const arabicLines = lines.flatMap((line, lineId) => (hasArabicLetter(line) ? [lineId] : []));
  return (
    (qualityTier === "economy" || qualityTier === "professional") &&
    Array.isArray(suggestions) &&
    suggestions.length === 0 &&
    Array.isArray(reviewedLineIds) &&
    reviewedLineIds.length === arabicLines.length &&
    arabicLines.every((lineId, position) => reviewedLineIds[position] === lineId)
  );
}

/**
 * Every contract needs a valid word edit first. Contracts 9 to 11 then leave the decision to a
 * rule of their own, while 7 and 8 are decided here.
 */
function mayCorrect(
  token: string,
  correction: SentCorrection,
  lines: readonly string[],
  result: AssistantResult,
) {
  if (!isWordEdit(token, correction)) return false;
  const { textContractVersion: contract, reviewPolicy } = result;
  if (contract === 11) {
    return isDirectReviewPolicy(reviewPolicy)
      ? safeDirectReviewEdit(token, correction, lines, safeContextualEdit, reviewPolicy)
      : safeContextualEdit(token, correction, lines);
  }
  if (contract === 9 || contract === 10) return safePerformanceEdit(token, correction);

  const before = withoutArabicDiacritics(token);
  const keepsLetters = before === withoutArabicDiacritics(correction.replacement);
  // Corrections of spelling and grammar need no further check here, nor does a pronunciation that
  // changes vowel marks only. A pronunciation that changes letters must write the final heh.
  if (correction.kind !== "pronunciation" || keepsLetters) return true;
  // Since contract 8, a ta marbuta may be followed by marks, which stay.
  return writesFinalHeh(token, correction.replacement) && (contract === 8 || before.endsWith("ة"));
}

/** The original lyrics with all corrections; null if one of them isn't allowed. */
function correctedBody(lines: readonly string[], result: AssistantResult): string | null {
  const { corrections } = result;
  if (!Array.isArray(corrections) || corrections.length > MAX_CORRECTIONS) return null;
  const words = lines.map(wordsOf);
  const replacements = new Map<string, string>();
  // All addresses refer to the original words. The replacements are therefore collected first and
  // applied at once; a replacement of two words doesn't move the words after it.
  for (const correction of corrections.map(asRecord)) {
    const token = wordAt(words, correction.lineId, correction.tokenIndex);
    const anchor = anchorOf(correction);
    // A second correction of the same word is refused, as it would overwrite the first in the map.
    if (token === undefined || replacements.has(anchor)) return null;
    if (!mayCorrect(token, correction, lines, result)) return null;
    replacements.set(anchor, textOf(correction.replacement));
  }
  return rebuildLyrics(lines, replacements);
}

/** The labelled lyrics, made from the body, the plan and the voices. Throws if the voices are unknown. */
function labelledLyrics(body: string, originalLyrics: string, result: AssistantResult): string {
  const { textContractVersion: contract, arrangement, performance, reviewPolicy } = result;
  const limit = assistantOutputLimit(result);
  const corrections = asList(result.corrections);
  // The three renderers take the same arguments in the same order; only the contextual one gets
  // options as well.
  const song = [body, arrangement, performance, limit, originalLyrics, corrections] as const;
  if (contract === 8) return renderPerformance(...song).lyrics;
  // Contracts 9 and 10 share this renderer. Contract 7 has returned before labels are made.
  if (contract !== 11) return renderPerformanceV9(...song).lyrics;
  return renderContextualPerformance(...song, { retainDirections: isDirectReviewPolicy(reviewPolicy) })
    .lyrics;
}

/**
 * Verifies results of contracts 7 to 11. Each correction has the position of its word, so the labelled lyrics can be
 * made again and compared.
 */
export function verifiesPositionalDraft(
  originalLyrics: string,
  result: AssistantResult | null | undefined,
): boolean {
  if (!result) return false;
  const lines = lyricLines(originalLyrics);
  // This depends on the policy alone, not on the contract number.
  if (isDirectReviewPolicy(result.reviewPolicy) && !accountsForEveryLine(lines, result)) return false;
  const body = correctedBody(lines, result);
  // The body is joined with LF, so an original with CRLF is still verified, but a sent body with
  // CRLF isn't.
  if (body === null || body !== result.bodyLyrics) return false;
  if (result.textContractVersion === 7) return isBodyWithHeadings(body, textOf(result.lyrics));
  try {
    return labelledLyrics(body, originalLyrics, result) === result.lyrics;
  } catch {
    // A plan that can't be rendered counts as a failed verification, so the caller gets false and
    // no exception.
    return false;
  }
}
