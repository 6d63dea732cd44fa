import { asRecord, isRecord } from "../../../../lib/values";
import { type AssistantResult, DIRECT_REVIEW_POLICY, isSameLyrics } from "../../engine";
import type { SentOrder } from "./orderReference";

/** An old kind of result. It doesn't say which words were corrected, so it can't be checked any more. */
export function isArchived({ result }: Pick<SentOrder, "result">): boolean {
  const { reviewPolicy, corrections } = asRecord(result);
  return reviewPolicy === DIRECT_REVIEW_POLICY && !Array.isArray(corrections);
}

/** True if the lyrics in the form are those that the order was made for, or if the form has none to lose. */
export function fitsLyrics({ originalLyrics }: Pick<SentOrder, "originalLyrics">, lyrics: string): boolean {
  return typeof originalLyrics === "string" && (isSameLyrics(originalLyrics, lyrics) || !lyrics.trim());
}

/** The result with the lyrics that it was made for. */
export const resultOf = ({ result, originalLyrics }: SentOrder): AssistantResult => ({
  ...(isRecord(result) ? result : {}),
  originalLyrics,
});

/** Why a result can only be read and copied; empty if it can replace the lyrics. */
export function applyProblem(order: SentOrder, lyrics: string): string {
  if (isArchived(order)) return "هذه نتيجة مؤرشفة للعرض والنسخ.";
  if (fitsLyrics(order, lyrics)) return "";
  return "في الأغنية الآن كلمات أخرى. انسخ هذه النتيجة، أو أفرغ خانة الكلمات لتطبيقها.";
}

/** Says that the notice is about an earlier order if another song is in the form. */
export const noticeOf = (
  { originalLyrics }: Pick<SentOrder, "originalLyrics">,
  lyrics: string,
  notice: string,
) => (isSameLyrics(originalLyrics, lyrics) ? notice : `طلب تحسين سابق: ${notice}`);
