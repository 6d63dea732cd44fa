import { foldHamza, withoutArabicDiacritics } from "../text/arabic";
import { isWordEdit, type SentCorrection, writesFinalHeh } from "./correctionRule";

/** True if the word keeps its letters, except for forms that are often confused, or is split into several words. */
export function safePerformanceEdit(token: string, correction: SentCorrection): boolean {
  if (!isWordEdit(token, correction)) return false;
  const before = withoutArabicDiacritics(token);
  const after = withoutArabicDiacritics(correction.replacement);
  if (before === after) return true;
  if (correction.kind === "pronunciation") return writesFinalHeh(token, correction.replacement);

  const foldedBefore = foldHamza(before);
  const foldedAfter = foldHamza(after.replace(/\s/g, ""));
  if (foldedBefore === foldedAfter) return true;
  return (
    correction.kind === "spelling" &&
    /[اي]$/.test(foldedBefore) &&
    /[اي]$/.test(foldedAfter) &&
    foldedBefore.slice(0, -1) === foldedAfter.slice(0, -1)
  );
}
