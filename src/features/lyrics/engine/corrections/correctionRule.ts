import { type AsSent, CORRECTION_KINDS, isOneOf, type LyricCorrection } from "../result/assistantResult";
import { atFinalTaMarbuta, isReplacementText, withoutArabicDiacritics } from "../text/arabic";

export type SentCorrection = AsSent<LyricCorrection> | null | undefined;

/** May this word of the original lyrics be replaced so? */
export type CorrectionRule = (
  token: string,
  correction: SentCorrection,
  originalLines?: readonly string[],
) => boolean;

type WordEdit = Pick<LyricCorrection, "original" | "replacement" | "kind" | "confidence">;

/** What every correction must be, whatever it does to the word. */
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

/** Only the final ta marbuta is now written, and so sung, as heh; marks after it are carried over. */
export function writesFinalHeh(token: string, replacement: string): boolean {
  const ending = atFinalTaMarbuta(withoutArabicDiacritics(token));
  return (
    !!ending &&
    withoutArabicDiacritics(replacement) === `${ending.stem}ه${ending.marks}` &&
    replacement.endsWith(`ه\u0652${ending.marks}`)
  );
}
