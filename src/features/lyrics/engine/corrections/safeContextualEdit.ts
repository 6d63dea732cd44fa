import { atFinalTaMarbuta, isArabicWord, withoutArabicDiacritics } from "../text/arabic";
import { isInteger, wordsOf } from "../text/words";
import type { SentCorrection } from "./correctionRule";
import { safePerformanceEdit } from "./safePerformanceEdit";

const STEM = /^[\p{Script=Arabic}\p{M}]+$/u;
const DEFINITE = /^(?:ال|وال|فال|بال|كال|لل)/;
const ENDS_IN_PAUSE = /[،؛:!؟.?]$/;

/** Like `safePerformanceEdit`, but a ta marbuta may only become heh if the words around it allow that. */
export function safeContextualEdit(
  token: string,
  correction: SentCorrection,
  originalLines: readonly string[] = [],
): boolean {
  const before = withoutArabicDiacritics(token);
  const after = withoutArabicDiacritics(correction?.replacement);
  if (correction?.kind !== "pronunciation" || before === after) return safePerformanceEdit(token, correction);

  const { original, confidence, endingSound, endingContext, replacement, lineId, tokenIndex } = correction;
  if (original !== token || confidence !== "high" || endingSound !== "heh") return false;
  if (endingContext !== "pause" && endingContext !== "dialect") return false;

  const ending = atFinalTaMarbuta(before);
  if (!ending || !STEM.test(ending.stem) || !isArabicWord(replacement)) return false;
  if (after !== `${ending.stem}ه${ending.marks}`) return false;

  const words = isInteger(lineId) ? wordsOf(originalLines[lineId]) : [];
  const next = isInteger(tokenIndex) ? words[tokenIndex + 1] : undefined;
  // Before a definite noun, the word is in the construct state, and its ta marbuta is never sung as heh.
  if (!DEFINITE.test(ending.stem) && withoutArabicDiacritics(next).startsWith("ال")) return false;
  return endingContext === "dialect" || tokenIndex === words.length - 1 || ENDS_IN_PAUSE.test(token);
}
