/*
 * Turns an assistant result into draft changes and later switches those changes off and on.
 * Applying checks the result against the present lyrics, decides by contract version which parts
 * to take, and stores an undo record with the earlier values of exactly the fields it sets.
 * Undoing swaps the draft's values with the stored ones, so the same call also redoes. Nothing
 * here writes to the draft; callers merge the returned changes.
 */
import { text } from "../../../lib/text";
import { asList, ownValue } from "../../../lib/values";
import type { AccountScope } from "../../../services/session/accountScope";
import {
  applyLyricSuggestions,
  assistantOutputLimit,
  type AssistantResult,
  assistantVocalSettings,
  canApplyMusicAssistantResult,
  type LyricReview,
  replacedLyrics,
  textOf,
} from "../../lyrics/engine";
import {
  type AssistantUndo,
  draftChanges,
  formOf,
  type MusicCoverDraft,
  type StudioForm,
} from "./musicDraft";
import type { MusicFormLimits } from "./formLimits";
import { isComposition } from "./musicForm";

/** Applies and undoes results of the lyric assistant. Each function returns the changes of the draft. */

export interface AssistantApplyOptions {
  acceptedSuggestionIds?: readonly string[];
  suppressSuggestions?: boolean;
}

/**
 * A longer list of exclusions in a result is ignored as a whole, not shortened.
 */
const MAX_RESULT_TAGS_LENGTH = 1000;

/** Throws with a message for the user if the result doesn't fit. */
export function withAssistantLyrics(
  draft: MusicCoverDraft,
  result: AssistantResult,
  { acceptedSuggestionIds = [], suppressSuggestions = false }: AssistantApplyOptions,
  limits: MusicFormLimits,
  scope: AccountScope,
): Partial<MusicCoverDraft> {
  const { assistantMode, originalLyrics, reviewPolicy, suggestions } = result;
  if (assistantMode && assistantMode !== "lyrics") throw new Error("هذا الوضع لم يعد مدعومًا.");
  const form = formOf(draft);
  const improved = textOf(result.lyrics);
  const replaced = replacedLyrics(form.lyrics, originalLyrics);
  // `replaced` is falsy if the result's original doesn't match the lyrics in the form, for
  // instance because they were edited while the assistant was working. Both failures give the same
  // message.
  if (!replaced || !canApplyMusicAssistantResult(replaced, improved, assistantOutputLimit(result), result)) {
    throw new Error("لم يجتز تحسين الكلمات التحقق من سلامة النص.");
  }

  // A missing version becomes NaN, for which every comparison below is false. Such a result sets
  // the lyrics and neither style nor review.
  const contract = Number(result.textContractVersion);
  const review: LyricReview = {
    lyrics: improved,
    ...(text(reviewPolicy) && { reviewPolicy: text(reviewPolicy) }),
    suggestions: suppressSuggestions ? [] : asList(suggestions),
    ...(contract === 11 && { textContractVersion: 11 }),
  };
  // Suggestions accepted in advance are applied to the improved text, which only contract 11
  // allows. If none could be applied, the improved text is used as it is.
  const picked =
    contract === 11 && acceptedSuggestionIds.length
      ? applyLyricSuggestions(improved, review, acceptedSuggestionIds, limits.lyricsChars)
      : null;

  const lyrics = picked?.lyrics ?? improved;
  const takesStyle = !isComposition(form) && result.styleMode !== "preserve" && contract >= 6;
  // For a cover whose style isn't preserved, versions 2 to 5 give a review only, 6 to 9 a style
  // only, and from 10 on both. Where no style is taken, every version from 2 on keeps its review.
  const hasReview = contract >= 2 && !(takesStyle && contract < 10);
  const fields: Partial<StudioForm> = {
    lyrics,
    ...(takesStyle && styleOf(result, form, limits)),
  };
  // `alternate` holds the form's values from before the change, limited to the fields in `fields`.
  // Later edits to other fields therefore survive an undo. `original` and `improved` stay fixed
  // while `alternate` is swapped on each switch.
  return {
    ...draftChanges(draft.studioOperation, fields),
    lyricReview: hasReview ? (picked?.review ?? review) : null,
    reviewNotice: "",
    assistantUndo: {
      alternate: { ...sameFields(form, fields), lyricReview: draft.lyricReview },
      original: form.lyrics,
      improved: lyrics,
      operation: draft.studioOperation,
      applied: true,
      scope,
    },
  };
}

function styleOf(
  { stylePrompt, negativeTags, performance, textContractVersion }: AssistantResult,
  form: StudioForm,
  { negativeTagsChars }: MusicFormLimits,
): Partial<StudioForm> {
  const style = { stylePrompt: text(stylePrompt), stylePreset: "custom" };
  // Results below version 8 reset the voice and leave the form's exclusions untouched.
  if (Number(textContractVersion) < 8) return { ...style, voice: "auto" };
  const ownTags = text(negativeTags);
  // The user's own exclusions come first, so the assistant's are the first to go when the list is
  // cut to the limit.
  const tags = [form.negativeTags, ownTags.length <= MAX_RESULT_TAGS_LENGTH ? ownTags : ""];
  const settings = assistantVocalSettings(performance, tags.filter(Boolean).join(", "));
  return {
    ...style,
    voice: settings.voice,
    negativeTags: wholeEntries(settings.negativeTags, negativeTagsChars),
  };
}

/** Returns as many entries as fit, because the server refuses longer exclusions. */
function wholeEntries(tags: string, limit: number): string {
  let kept = "";
  for (const entry of tags.split(",")) {
    const longer = kept ? `${kept},${entry}` : entry;
    // Stops at the first entry that doesn't fit, even if a shorter one follows. With a limit of
    // 12, "noise, metal, pop" gives "noise, metal", which is exactly 12 long. The result is empty
    // if the first entry is already too long.
    if (longer.length > limit) break;
    kept = longer;
  }
  return kept;
}

/** Switches between the song with and without the assistant's changes. Null if there are none. */
export function withAssistantUndone(
  draft: MusicCoverDraft,
  scope: AccountScope,
): Partial<MusicCoverDraft> | null {
  const undo = undoOf(draft, scope);
  if (!undo) return null;
  const { operation, alternate, applied, original, improved } = undo;
  const { lyricReview = null, ...fields } = alternate;
  // If the lyrics were deleted, the next switch would only empty the field again.
  const lyrics = draft.lyrics.trim() ? draft.lyrics : applied ? improved : original;
  // The form is read for the operation that the result was applied to, not the one now open.
  // Otherwise a cover's undo would store the composition's style as the cover's.
  const form = formOf({ ...draft, lyrics, studioOperation: operation });
  return {
    ...draftChanges(operation, fields),
    lyricReview,
    reviewNotice: "",
    assistantUndo: {
      ...undo,
      alternate: { ...sameFields(form, fields), lyricReview: draft.lyricReview },
      applied: !applied,
    },
  };
}

/**
 * A record of another account counts as no record, so a draft that outlives a change of account
 * offers no undo.
 */
export const undoOf = ({ assistantUndo }: MusicCoverDraft, scope: AccountScope): AssistantUndo | null =>
  assistantUndo?.scope === scope ? assistantUndo : null;

/** Returns the form's present values of the given fields. */
const sameFields = (form: StudioForm, fields: Partial<StudioForm>): Partial<StudioForm> =>
  Object.fromEntries(Object.keys(fields).map((name) => [name, ownValue<unknown>({ ...form }, name)]));
