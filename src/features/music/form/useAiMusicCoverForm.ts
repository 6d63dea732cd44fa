import type { AccountScope } from "../../../services/session/accountScope";
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import { effectiveWeights } from "./formWeights";
import type { MusicSourceAudio } from "../source/musicSource";
import { availableLyricSuggestions } from "../../lyrics/engine";
import { musicAssistantActions } from "./assistantActions";
import { compositionValues } from "./composition";
import { musicFormActions } from "./formActions";
import { musicFormLimits } from "./formLimits";
import { formOf, type MusicCoverDraft, type StudioForm } from "./musicDraft";
import { musicFormProblem } from "./musicFormProblem";
import { musicCoverRequest } from "./musicRequest";
import { useMusicCoverDraft } from "./useMusicCoverDraft";

export interface MusicFormOptions {
  /** Null while it loads. */
  catalog: MusicCoverCatalog | null;
  /** Called after every change that the price depends on. */
  invalidateQuote: () => void;
  accountScope: AccountScope;
}

export type MusicCoverForm = ReturnType<typeof useAiMusicCoverForm>;

/** The form of the create tab: one for covers and one for compositions, which share title, lyrics and length. */
export function useAiMusicCoverForm({ catalog, invalidateQuote, accountScope }: MusicFormOptions) {
  const { values: draft, change, changeRecording } = useMusicCoverDraft(accountScope);
  const form = withOfferedModel(draft, catalog);
  const limits = musicFormLimits(form, catalog);
  const composition = compositionValues(draft, form, catalog);
  const { origin, styleId, styleVersion, customized } = composition;

  return {
    values: {
      ...form,
      composition,
      negativeTagsLimit: limits.negativeTagsChars,
      supportedModels: limits.models,
      effectiveWeights: effectiveWeights(form, catalog),
      lyricSuggestions: availableLyricSuggestions(draft.lyrics, draft.lyricReview),
      lyricReviewNotice: draft.reviewNotice,
      /** A slider that is being moved is released when this changes. */
      sliderScope: JSON.stringify([
        accountScope,
        form.studioOperation,
        form.model,
        form.mode,
        origin?.id ?? null,
        origin?.version ?? null,
      ]),
    },
    actions: {
      ...musicFormActions({ draft, form, catalog, change, invalidateQuote }),
      ...musicAssistantActions({ draft, limits, accountScope, change, invalidateQuote }),
    },
    /** Must be called whenever another source recording is selected, or none. */
    changeRecording,
    requestPayload: (audio: MusicSourceAudio | null) =>
      musicCoverRequest(form, audio, { styleId, styleVersion, derivedFrom: customized ? origin : null }),
    /** Why the form can't be priced yet, or an empty text. */
    validate: (audio: MusicSourceAudio | null) => musicFormProblem(form, audio, catalog),
  };
}

/** Replaces a model that the server no longer offers. */
function withOfferedModel(draft: MusicCoverDraft, catalog: MusicCoverCatalog | null): StudioForm {
  const form = formOf(draft);
  const { models, preferredModel } = musicFormLimits(form, catalog);
  return { ...form, model: models.find((model) => model === form.model) ?? preferredModel };
}
