/*
 * Turns what the user does in the music form into changes of the draft. `musicFormActions` is
 * built from one snapshot of the draft and of the form shown from it; an action works out the
 * changed draft fields and hands them to `set`, which passes them on and then drops the quote. The
 * helpers in between translate field names for a composition, tie a length to its song or detach a
 * saved style. The actions have to be built again after a change, as they keep reading their
 * snapshot.
 */
import { toLatinDigits } from "../../../lib/text";
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import type { MusicFidelity, MusicVoice } from "../catalog/musicChoices";
import type { ApplyOptions, CompositionFormValues, CompositionOrigin } from "../composition/compositionForm";
import type { CompositionSnapshot, MusicMode } from "../composition/compositionRecipe";
import type { CompositionStyleItem } from "../composition/library/styleItem";
import { appliedStyle, COMPOSITION_FIELDS, withoutSavedStyle, withFormSettings } from "./composition";
import { acceptsLyrics, acceptsNegativeTags, musicFormLimits } from "./formLimits";
import { withMovedWeight, type MusicWeights } from "./formWeights";
import { isAnotherSong } from "./isAnotherSong";
import { compositionDraftDefaults, draftChanges, type MusicCoverDraft, type StudioForm } from "./musicDraft";
import type { StudioOperation } from "./musicForm";
import { songInForm } from "./songInForm";

interface FormState {
  draft: MusicCoverDraft;
  /** The form as it is shown. */
  form: StudioForm;
  catalog: MusicCoverCatalog | null;
  change: (changes: Partial<MusicCoverDraft>) => void;
  invalidateQuote: () => void;
}

type CompositionField = keyof typeof COMPOSITION_FIELDS;

const NO_WEIGHTS = { audioWeight: null, styleWeight: null, weirdnessConstraint: null };

/** One action per field. A value that isn't allowed changes nothing. */
export function musicFormActions({ draft, form, catalog, change, invalidateQuote }: FormState) {
  const limits = musicFormLimits(form, catalog);

  function set(changes: Partial<MusicCoverDraft>): void {
    change(changes);
    invalidateQuote();
  }
  // In a composition, `stylePrompt` for example is written to `compositionStylePrompt`, so the
  // cover's own style stays as it was.
  const setForm = (changes: Partial<StudioForm>) => set(draftChanges(form.studioOperation, changes));
  // The shown mode is written along with the length. If the draft still has "custom" from another
  // recording, the form shows "source"; setting `durationOf` alone would make that old choice
  // count for this song.
  const setLength = (changes: Partial<Pick<StudioForm, "durationMode" | "duration">>) =>
    set({ durationMode: form.durationMode, ...changes, durationOf: songInForm(draft) });
  /** For settings that belong to a saved style. */
  const setStyle = (changes: Partial<StudioForm>) =>
    set({ ...withoutSavedStyle(draft), ...draftChanges(form.studioOperation, changes) });

  return {
    /** The user has started to move a slider. */
    beginAdjustment: invalidateQuote,
    changeStudioOperation: (studioOperation: StudioOperation) => set({ studioOperation }),

    // The description, its order, the title and the lyrics aren't among these defaults, so they
    // stay.
    resetComposition: () => set(compositionDraftDefaults()),
    // A changed description marks the existing style as made of an earlier one, and a new result
    // counts as not applied yet. To clear the mark, set `isRedescribed` after `direction`.
    setCompositionField: <Field extends CompositionField>(
      field: Field,
      value: CompositionFormValues[Field],
    ) =>
      set({
        [COMPOSITION_FIELDS[field]]: value,
        ...(field === "direction" && { compositionRedescribed: true }),
        ...(field === "result" && { compositionResultApplied: false }),
      }),
    /** Throws with a message for the user, and changes nothing, if the style can't be used. */
    applyComposition(
      snapshot: CompositionSnapshot,
      saved: Pick<CompositionStyleItem, "id" | "version" | "label"> | null = null,
      origin: CompositionOrigin | null = null,
      { preserveRecipe = false }: ApplyOptions = {},
    ): void {
      const source = preserveRecipe ? withFormSettings(snapshot, form, catalog) : snapshot;
      // `appliedStyle` runs before `set` is entered, so if it throws, the draft and the quote are
      // untouched.
      set(appliedStyle(source, saved, origin));
    },

    changeMode: (mode: MusicMode) => setStyle({ mode }),
    // The song is remembered with the title, so that another recording doesn't inherit it.
    changeTitle: (title: string) => set({ title, titleOf: songInForm(draft) }),
    changeModel: (model: string) => setStyle({ model }),
    selectStylePreset: (preset?: { id?: string; prompt?: string } | null) =>
      setForm({ stylePreset: preset?.id || "custom", stylePrompt: preset?.prompt ?? "" }),
    changeStylePrompt: (stylePrompt: string) => setStyle({ stylePreset: "custom", stylePrompt }),
    changeNegativeTags(negativeTags: string): void {
      if (acceptsNegativeTags(form.negativeTags, negativeTags, limits)) setStyle({ negativeTags });
    },
    changeVoice: (voice: MusicVoice) => setStyle({ voice }),
    /** Sets the sliders to the values of this preset. */
    changeFidelity: (fidelity: MusicFidelity) => setForm({ fidelity, ...NO_WEIGHTS }),
    changeVariety: (variety: number) => setStyle({ variety }),

    changeDurationMode: (mode: string) =>
      setLength({ durationMode: mode === "custom" ? "custom" : "source" }),
    // The range isn't checked here, so a half-typed number can stand; `musicFormProblem` reports a
    // wrong length.
    changeDuration: (duration: string) => setLength({ duration: toLatinDigits(duration) }),
    changeDurationSeconds: (seconds: number) =>
      setLength({ durationMode: "custom", duration: String(seconds) }),

    changeWeight(weight: keyof MusicWeights, value: number): void {
      // `withMovedWeight` would ignore such a value too, but `setStyle` would still detach the
      // saved style and drop the quote.
      if (Number.isFinite(value)) setStyle(withMovedWeight(form, catalog, weight, value));
    },
    resetWeights: () => setStyle(NO_WEIGHTS),

    changeLyrics(lyrics: string): void {
      if (!acceptsLyrics(form.lyrics, lyrics, limits)) return;
      // For example, four different words of which one is in the assistant's longer text are
      // another song, as 1 is less than half of 4; with two in common the undo is kept.
      const { assistantUndo } = draft;
      // Undoing the assistant's changes would bring back the lyrics of the previous song.
      const isNewSong = assistantUndo !== null && isAnotherSong(assistantUndo.improved, lyrics);
      set({ lyrics, reviewNotice: "", ...(isNewSong && { assistantUndo: null }) });
    },
  };
}
