/*
 * Translates between the form's draft and the styles of the composition panel. In one direction it
 * reads the draft into panel values and a snapshot that can be saved; in the other it turns a
 * snapshot into draft changes. Three things are kept in step along the way: the id and version of
 * the saved style in use, the origin it came from, and a flag telling that the form has since
 * departed from that origin. The functions return values or partial drafts and change nothing
 * themselves.
 */
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import type { CompositionFormValues, CompositionOrigin } from "../composition/compositionForm";
import { compositionRecipe, type CompositionSnapshot } from "../composition/compositionRecipe";
import type { CompositionStyleItem } from "../composition/library/styleItem";
import { effectiveWeights } from "./formWeights";
import type { MusicForm } from "./musicForm";
import { renamedFields, type MusicCoverDraft, type StudioForm } from "./musicDraft";

/** The fields that only a composition has: the names in its panels, and those in the draft. */
export const COMPOSITION_FIELDS = {
  preferences: "compositionPreferences",
  method: "compositionMethod",
  direction: "compositionDirection",
  isRedescribed: "compositionRedescribed",
  result: "compositionResult",
  isResultApplied: "compositionResultApplied",
  pending: "compositionOrderPending",
  orderId: "compositionOrderId",
  diagnostic: "compositionDiagnostic",
  styleId: "compositionStyleId",
  styleVersion: "compositionStyleVersion",
} as const;

/** The values of the composition's panels. `form` is the form as it is shown. */
export function compositionValues(
  draft: MusicCoverDraft,
  form: StudioForm,
  catalog: MusicCoverCatalog | null,
): CompositionFormValues {
  // `isDefault` reads the composition's own draft fields, not `form`, so a cover's settings don't
  // affect it. A weight counts as untouched only while it is null; a weight set to 0 is a choice.
  // Model, style preset and source weight are not considered.
  return {
    ...renamedFields(draft, COMPOSITION_FIELDS),
    currentSnapshot: currentSnapshot(draft, form, catalog),
    origin: draft.compositionOrigin,
    customized: draft.compositionCustomized,
    isDefault:
      !draft.compositionOrigin &&
      !draft.compositionStylePrompt &&
      !draft.compositionNegativeTags &&
      draft.compositionVoice === "auto" &&
      draft.compositionMode === "vocal" &&
      draft.compositionVariety === 0 &&
      draft.compositionStyleWeight === null &&
      draft.compositionWeirdnessConstraint === null,
  };
}

/** The form's own settings as a style that can be saved. */
function currentSnapshot(
  { compositionResult: result }: MusicCoverDraft,
  form: StudioForm,
  catalog: MusicCoverCatalog | null,
): CompositionSnapshot {
  const { stylePrompt: style, negativeTags, model, mode, voice, variety, audioWeight } = form;
  const { styleWeight, weirdnessConstraint } = effectiveWeights(form, catalog);
  // The brief and summary of the last result describe its exact texts. Once style or exclusions
  // have been edited they no longer fit, so a general summary replaces them and the brief is left
  // out.
  const isResult = result?.style === style && result.negativeTags === negativeTags;
  // `audioWeight` is left out when null, so its absence means that no weight was set.
  return {
    version: 1,
    compilerVersion: "music-v6-composition-1",
    style,
    negativeTags,
    ...(isResult ? { brief: result.brief, summaryAr: result.summaryAr } : { summaryAr: "نمطي الموسيقي" }),
    settings: {
      model,
      instrumental: mode === "instrumental",
      voiceGender: voice,
      variety,
      styleWeight,
      weirdnessConstraint,
      ...(audioWeight !== null && { audioWeight }),
    },
  };
}

/** Detaches the form from the saved style after a change. The order then names that style as its origin. */
export function withoutSavedStyle(draft: MusicCoverDraft): Partial<MusicCoverDraft> {
  // Covers have no saved style. The empty object lets callers merge the result without checking
  // the operation.
  if (draft.studioOperation !== "generate") return {};
  // Id and version are cleared together, as a version means nothing without its style. The origin
  // itself stays in the draft, and without one the flag isn't touched.
  return {
    compositionStyleId: "",
    compositionStyleVersion: null,
    ...(draft.compositionOrigin && { compositionCustomized: true }),
  };
}

/** Returns the style with the form's present settings. */
export function withFormSettings(
  snapshot: CompositionSnapshot,
  form: MusicForm,
  catalog: MusicCoverCatalog | null,
): CompositionSnapshot {
  const { styleWeight, weirdnessConstraint } = effectiveWeights(form, catalog);
  // The source weight is only passed on to styles with vocals. If it isn't, a weight already in
  // the snapshot's settings stays, because those are spread first.
  const keepsSource = form.audioWeight !== null && !snapshot.settings?.instrumental;
  // Style texts, voice and the instrumental setting remain those of the snapshot. The form's
  // model, variety and weights replace the snapshot's.
  return {
    ...snapshot,
    settings: {
      ...snapshot.settings,
      model: form.model,
      variety: form.variety,
      styleWeight,
      weirdnessConstraint,
      ...(keepsSource && { audioWeight: form.audioWeight }),
    },
  };
}

/** Returns the draft's changes for a style. Throws with a message for the user if the style can't be used. */
export function appliedStyle(
  snapshot: CompositionSnapshot,
  saved: Pick<CompositionStyleItem, "id" | "version" | "label"> | null,
  origin: CompositionOrigin | null,
): Partial<MusicCoverDraft> {
  // Runs before anything is built, so a style that can't be used throws here and the draft stays
  // as it was.
  const recipe = compositionRecipe(snapshot);
  const kind = typeof snapshot.kind === "string" && snapshot.kind ? snapshot.kind : "compiled";
  // A saved style, say version 3 of "a", becomes both the style in use and the origin, and isn't
  // customized. Without a saved style but with an origin, the id is empty, the origin is kept and
  // the form counts as customized. With neither, there is no origin and no flag. Preferences are
  // emptied in each case.
  return {
    compositionMode: recipe.mode,
    compositionModel: recipe.model,
    compositionVoice: recipe.voice,
    compositionStylePreset: "custom",
    compositionStylePrompt: snapshot.style,
    compositionNegativeTags: snapshot.negativeTags,
    compositionVariety: recipe.variety,
    compositionAudioWeight: recipe.audioWeight,
    compositionStyleWeight: recipe.styleWeight,
    compositionWeirdnessConstraint: recipe.weirdnessConstraint,
    compositionResult: snapshot,
    compositionResultApplied: true,
    compositionPreferences: {},
    compositionStyleId: saved?.id ?? "",
    compositionStyleVersion: saved?.version ?? null,
    compositionOrigin: saved ? { id: saved.id, version: saved.version, label: saved.label, kind } : origin,
    compositionCustomized: !saved && origin !== null,
  };
}
