/*
 * Offers the user edits that the assistant withheld, and puts the picked ones into the lyrics. The
 * list is worked out from the result alone, and an edit is known outside only by its id. Applying
 * works the list out again from the same result, so an id counts only while its edit still passes
 * each check. The lyrics are then rebuilt from the original words with the old and new corrections
 * together, and a changed copy is returned only if the verification accepts it.
 */
import { toNumber } from "../../../../lib/numbers";
import { asList, asRecord, type Values } from "../../../../lib/values";
import { safeDirectReviewEdit } from "../corrections/safeDirectReviewEdit";
import { renderContextualPerformance } from "../performance/renderContextualPerformance";
import type { AssistantResult, LyricCorrection } from "../result/assistantResult";
import { assistantOutputLimit, DIRECT_REVIEW_POLICY } from "../result/reviewPolicies";
import { lyricLines, lyricText } from "../text/lyricText";
import { anchorOf, isInteger, rebuildLyrics, replacementsOf, wordsOf } from "../text/words";
import { canApplyMusicAssistantResult } from "../verification/canApplyMusicAssistantResult";

/** An edit that the assistant has withheld, but that the user may apply. */
export interface OwnerReviewEdit extends Values, LyricCorrection {
  /** "manual:" and its place among the withheld edits. */
  id: string;
  kind: "grammar";
  anchor: string;
}

/**
 * Limits both the withheld entries that are looked at and the ids accepted in one call.
 */
const MAX_PICKS = 20;
/** Edits with other codes were withheld because their word doesn't exist or the edit isn't safe. */
const PICKABLE_CODES: readonly unknown[] = [
  "conflicting_readings",
  "not_applied",
  "length_limit",
  "invalid_format",
  "invalid_kind",
  "invalid_replacement",
];

/**
 * The position counts from the start of rejectedEdits, before unsuitable entries are dropped. Ids
 * fit only the result they came from: once "manual:0" of three is applied, the other two become
 * "manual:0" and "manual:1".
 */
const idOf = (position: number) => `manual:${position}`;

export function availableRejectedReviewEdits(result: AssistantResult): OwnerReviewEdit[] {
  const { originalLyrics, textContractVersion, reviewPolicy, languageReview, corrections } = result;
  if (textContractVersion !== 11 || reviewPolicy !== DIRECT_REVIEW_POLICY) return [];
  if (typeof originalLyrics !== "string") return [];

  const words = lyricLines(originalLyrics).map(wordsOf);
  const corrected = new Set(asList(corrections).map((correction) => anchorOf(asRecord(correction))));
  const withheld = asList(asRecord(languageReview).rejectedEdits).slice(0, MAX_PICKS).map(asRecord);
  return withheld.flatMap((entry, position) => {
    const { lineId, tokenIndex, original, replacement, code } = entry;
    if (!PICKABLE_CODES.includes(code) || !isInteger(lineId) || !isInteger(tokenIndex)) return [];
    const token = words[lineId]?.[tokenIndex];
    const anchor = anchorOf({ lineId, tokenIndex });
    // A position outside the lyrics gives undefined. A word that already has a correction is left
    // out, so no word gets two.
    if (token === undefined || token !== original || corrected.has(anchor)) return [];
    if (typeof replacement !== "string" || replacement === original) return [];
    // The entry is spread first so that the fields after it win; isWordEdit refuses a confidence
    // other than "high".
    const edit: OwnerReviewEdit = {
      ...entry,
      id: idOf(position),
      lineId,
      tokenIndex,
      original,
      replacement,
      kind: "grammar",
      confidence: "high",
      anchor,
    };
    // Under this policy the rule never calls the fallback or reads the lines, so both are
    // placeholders.
    return safeDirectReviewEdit(token, edit, [], () => false, DIRECT_REVIEW_POLICY) ? [edit] : [];
  });
}

/** The result with the picked edits, verified again. Throws a text for the user. */
export function applyOwnerRejectedReviewEdits(
  result: AssistantResult,
  ids: readonly string[] | null | undefined,
): AssistantResult {
  if (!Array.isArray(ids) || ids.length === 0) return result;
  if (new Set(ids).size < ids.length || ids.length > MAX_PICKS) {
    throw new Error("اختيار التصحيحات غير صالح.");
  }
  const picks = availableRejectedReviewEdits(result).filter(({ id }) => ids.includes(id));
  // The ids are distinct here, so fewer picks than ids means that at least one id matches no
  // available edit.
  if (picks.length < ids.length) throw new Error("بعض التصحيحات غير متاحة للاعتماد اليدوي.");
  if (new Set(picks.map(({ anchor }) => anchor)).size < picks.length) {
    throw new Error("اختر قراءة واحدة فقط لكل كلمة.");
  }

  const originalLyrics = lyricText(result.originalLyrics);
  const corrections = [
    ...asList(result.corrections),
    ...picks.map(({ lineId, tokenIndex, original, replacement, kind, confidence }) => ({
      lineId,
      tokenIndex,
      original,
      replacement,
      kind,
      confidence,
    })),
  ];
  // Positions count words of the original lyrics. Starting from the corrected text could shift
  // them, since a replacement may hold several words.
  const bodyLyrics = rebuildLyrics(lyricLines(originalLyrics), replacementsOf(corrections));
  const { lyrics, arrangement, structureOmitted } = renderContextualPerformance(
    bodyLyrics,
    result.arrangement,
    result.performance,
    assistantOutputLimit(result),
    originalLyrics,
    corrections,
    { retainDirections: true },
  );
  if (structureOmitted) throw new Error("التعديلات المحددة تتجاوز حد كلمات الأغنية. قلل الاختيارات.");

  const review = asRecord(result.languageReview);
  const edited: AssistantResult = {
    ...result,
    corrections,
    bodyLyrics,
    lyrics,
    arrangement,
    languageReview: {
      ...review,
      appliedEditCount: corrections.length,
      rejectedEditCount: Math.max(0, toNumber(review.rejectedEditCount) - picks.length),
      rejectedEdits: asList(review.rejectedEdits).filter((_, position) => !ids.includes(idOf(position))),
    },
  };
  if (!canApplyMusicAssistantResult(originalLyrics, lyrics, assistantOutputLimit(edited), edited)) {
    throw new Error("تعذّر اعتماد الاختيارات؛ راجع التصحيحات قبل التطبيق.");
  }
  return edited;
}
