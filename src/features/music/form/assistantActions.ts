/*
 * Connects the lyric assistant's results to the music form: applying a result, switching it off
 * and on, and accepting or dismissing single suggestions. The functions of `assistantLyrics` and
 * the lyrics engine compute the changes, and this code passes them to the form's `change`. The
 * actions close over the draft they were created with, so they have to be created again after each
 * change, or they would work on old lyrics.
 */
import type { AccountScope } from "../../../services/session/accountScope";
import { errorText } from "../../../lib/errors";
import { applyLyricSuggestions, type AssistantResult, availableLyricSuggestions } from "../../lyrics/engine";
import {
  type AssistantApplyOptions,
  undoOf,
  withAssistantLyrics,
  withAssistantUndone,
} from "./assistantLyrics";
import type { MusicFormLimits } from "./formLimits";
import type { MusicCoverDraft } from "./musicDraft";

interface AssistantFormState {
  draft: MusicCoverDraft;
  limits: MusicFormLimits;
  accountScope: AccountScope;
  change: (changes: Partial<MusicCoverDraft>) => void;
  invalidateQuote: () => void;
}

/** Actions for the lyric assistant's results. */
export function musicAssistantActions({
  draft,
  limits,
  accountScope,
  change,
  invalidateQuote,
}: AssistantFormState) {
  const { lyrics, lyricReview } = draft;
  const undo = undoOf(draft, accountScope);

  // Used where lyrics or style change, since a price quoted for the earlier song no longer holds.
  // Changes to only the review or its notice call `change` directly and keep the quote.
  function set(changes: Partial<MusicCoverDraft>): void {
    change(changes);
    invalidateQuote();
  }

  return {
    hasAssistantUndo: undo !== null,
    assistantIsUndone: undo?.applied === false,

    /** Throws with a message for the user, and changes nothing, if the result doesn't fit the song. */
    applyAssistantRecommendation: (result: AssistantResult, options: AssistantApplyOptions = {}) =>
      set(withAssistantLyrics(draft, result, options, limits, accountScope)),
    undoAssistantRecommendation(): void {
      const changes = withAssistantUndone(draft, accountScope);
      if (changes) set(changes);
    },

    /** Returns true if the edits were applied. */
    applySuggestedEdits(ids: readonly string[]): boolean {
      try {
        const applied = applyLyricSuggestions(lyrics, lyricReview, ids, limits.lyricsChars);
        if (!applied) return false;
        set({ lyrics: applied.lyrics, lyricReview: applied.review, reviewNotice: "" });
        return true;
      } catch (error) {
        // The lyrics stay as they are. The engine's message goes into the draft as a notice
        // instead of being thrown at the caller.
        change({ reviewNotice: errorText(error, "") });
        return false;
      }
    },
    dismissSuggestedEdits(ids: readonly string[]): void {
      // The remaining suggestions are worked out against the present lyrics and stored together
      // with them, so text and suggestions of the new review belong together.
      const suggestions = availableLyricSuggestions(lyrics, lyricReview).filter(
        ({ id }) => !ids.includes(id),
      );
      const textContractVersion = lyricReview?.textContractVersion;
      change({
        lyricReview: { lyrics, suggestions, ...(textContractVersion && { textContractVersion }) },
        reviewNotice: "",
      });
    },
  };
}
