import { type AsSent, CORRECTION_KINDS, isOneOf, type LyricCorrection } from "../result/assistantResult";
import { atFinalTaMarbuta, isReplacementText, withoutArabicDiacritics } from "../text/arabic";

export type SentCorrection = AsSent<LyricCorrection> | null | undefined;

/** Whether the correction may replace this word of the original lyrics. */
export type CorrectionRule = (
  token: string,
  correction: SentCorrection,
  originalLines?: readonly string[],
) => boolean;

type WordEdit = Pick<LyricCorrection, "original" | "replacement" | "kind" | "confidence">;

/** The conditions for every correction. */
export function isWordEdit(
  token: string,
  correction: SentCorrection,
): correction is AsSent<LyricCorrection> & WordEdit {
  return (
    !!correction &&
    correction.original === token &&
    correction.confidence === "high" &&
    isOneOf(CORRECTION_KINDS, correction.kind) &&
    isReplacementText(correction.replacement)
  );
}

/** True if the replacement only changes the final ta marbuta to heh, as it is sung. Marks after it must stay. */
export function writesFinalHeh(token: string, replacement: string): boolean {
  const ending = atFinalTaMarbuta(withoutArabicDiacritics(token));
  return (
    !!ending &&
    withoutArabicDiacritics(replacement) === `${ending.stem}ه${ending.marks}` &&
    replacement.endsWith(`ه\u0652${ending.marks}`)
  );
}
