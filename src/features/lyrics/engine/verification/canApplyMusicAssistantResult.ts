/*
 * Chooses by contract number which checks a result must pass. Blank or overlong texts are refused
 * first. Without a contract from 2 to 11, the lyrics may differ from the original in vowel marks
 * only; contracts 2 to 5 go to the spelling review, and later ones must first have a valid style.
 * Contract 6 ends there, while 7 to 11 go on to the positional draft.
 */
import type { AssistantResult } from "../result/assistantResult";
import { OUTPUT_MAX_CHARS } from "../result/reviewPolicies";
import { withoutArabicDiacritics } from "../text/arabic";
import { isBlank, textOf } from "../text/lyricText";
import { isInteger } from "../text/words";
import { verifiesPositionalDraft } from "./positionalDraft";
import { verifiesSpellingReview } from "./spellingReview";

const MAX_STYLE_LENGTH = 1000;

function hasValidStyle({ textContractVersion, styleMode, stylePrompt }: AssistantResult): boolean {
  if (typeof stylePrompt !== "string") return false;
  if (styleMode === "preserve") return textContractVersion === 11 && stylePrompt === "";
  const suggests =
    styleMode === undefined || styleMode === null || styleMode === "" || styleMode === "suggest";
  return suggests && !isBlank(stylePrompt) && stylePrompt.length <= MAX_STYLE_LENGTH;
}

/**
 * Checks every paid result before its lyrics may replace the user's own. `resultLyrics` are the result's `lyrics`.
 * Returns false for any invalid result, and never throws.
 */
export function canApplyMusicAssistantResult(
  originalLyrics: unknown,
  resultLyrics: unknown,
  limit = OUTPUT_MAX_CHARS,
  result: AssistantResult | null = null,
): boolean {
  const original = textOf(originalLyrics);
  const lyrics = textOf(resultLyrics);
  if (isBlank(original) || lyrics === "" || lyrics.length > limit) return false;

  const contract = result?.textContractVersion;
  // Returning here also narrows the contract to an integer for the comparisons below.
  if (!result || !isInteger(contract) || contract < 2 || contract > 11) {
    return withoutArabicDiacritics(original) === withoutArabicDiacritics(lyrics);
  }
  if (contract < 6) return verifiesSpellingReview(original, lyrics, result);
  // The positional draft reads result.lyrics, so the text to apply must be that very text.
  if (isBlank(lyrics) || lyrics !== result.lyrics || !hasValidStyle(result)) return false;
  return contract === 6 || verifiesPositionalDraft(original, result);
}
