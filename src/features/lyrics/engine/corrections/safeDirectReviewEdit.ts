import { DIRECT_REVIEW_POLICY, DIRECT_REVIEW_POLICY_V2 } from "../result/reviewPolicies";
import { foldHamza, isArabicWord, withoutArabicDiacritics } from "../text/arabic";
import { type CorrectionRule, isWordEdit, type SentCorrection } from "./correctionRule";

/** True if one letter is wrong, added, missing or swapped with its neighbour. */
function isOneWrongLetter(before: string, after: string): boolean {
  let at = 0;
  while (at < before.length && before[at] === after[at]) at += 1;
  if (at === before.length) return false;
  return (
    before.slice(at + 1) === after.slice(at + 1) ||
    before.slice(at + 1) === after.slice(at) ||
    before.slice(at) === after.slice(at + 1) ||
    (before[at] === after[at + 1] &&
      before[at + 1] === after[at] &&
      before.slice(at + 2) === after.slice(at + 2))
  );
}

/**
 * True for the correction of one such letter inside a longer word. It must have a reason, and the word's start and end
 * must stay.
 */
function fixesOneLetter(token: string, correction: SentCorrection): boolean {
  if (correction?.original !== token || correction.kind !== "spelling" || correction.confidence !== "high") {
    return false;
  }
  const { reason, replacement } = correction;
  if (typeof reason !== "string" || reason.trim() === "" || reason.length > 80) return false;
  if (!isArabicWord(replacement)) return false;

  const before = foldHamza(withoutArabicDiacritics(token));
  const after = foldHamza(withoutArabicDiacritics(replacement));
  return (
    before.length >= 4 &&
    after.length >= 4 &&
    before.slice(0, 2) === after.slice(0, 2) &&
    before.at(-1) === after.at(-1) &&
    Math.abs(before.length - after.length) <= 1 &&
    isOneWrongLetter(before, after)
  );
}

/** The rule of the direct policies. The older policy also accepts what the fallback rule accepts. */
export function safeDirectReviewEdit(
  token: string,
  correction: SentCorrection,
  originalLines: readonly string[],
  fallbackRule: CorrectionRule,
  policy: unknown = DIRECT_REVIEW_POLICY_V2,
): boolean {
  if (policy === DIRECT_REVIEW_POLICY) {
    return isWordEdit(token, correction) && correction.replacement === correction.replacement.trim();
  }
  if (policy !== DIRECT_REVIEW_POLICY_V2) return false;
  return fallbackRule(token, correction, originalLines) || fixesOneLetter(token, correction);
}
