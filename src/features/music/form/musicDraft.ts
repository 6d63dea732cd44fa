import type { AccountScope } from "../../../services/session/accountScope";
import type { LyricReview } from "../../lyrics/engine";
import type { MusicVoice } from "../catalog/musicChoices";
import type {
  CompositionFormValues,
  CompositionMethod,
  CompositionOrigin,
  CompositionPreferences,
} from "../composition/compositionForm";
import type { CompositionSnapshot, MusicMode } from "../composition/compositionRecipe";
import type { MusicForm, StudioOperation } from "./musicForm";

/** What the studio composes a song from. */
interface CompositionDraft {
  compositionMode: MusicMode;
  compositionModel: string;
  compositionVoice: MusicVoice;
  compositionStylePrompt: string;
  compositionStylePreset: string;
  compositionNegativeTags: string;
  compositionOrigin: CompositionOrigin | null;
  /** Changed since it was taken from its origin. */
  compositionCustomized: boolean;
  compositionPreferences: CompositionPreferences;
  compositionVariety: number;
  compositionAudioWeight: number | null;
  compositionStyleWeight: number | null;
  compositionWeirdnessConstraint: number | null;
  compositionMethod: CompositionMethod;
  /** The last style that was applied or that the server understood. */
  compositionResult: CompositionSnapshot | null;
  /** Of the saved style that is used as it is; empty once it was changed. */
  compositionStyleId: string;
  compositionStyleVersion: number | null;
}

/** What the last lyrics of the assistant replaced, to go back and forth between the two. */
export interface AssistantUndo {
  /** The fields that they changed, as they are without them or, once undone, with them. */
  alternate: Partial<StudioForm> & { lyricReview?: LyricReview | null };
  /** Where the fields of the style belong: a cover and a composition have their own. */
  operation: StudioOperation;
  /** The assistant's version is in the form. */
  applied: boolean;
  scope: AccountScope;
}

/** All that is set on the create tab. The fields of a cover have the form's own names. */
export interface MusicCoverDraft extends MusicForm, CompositionDraft {
  /** "custom" unless a preset filled the style. */
  stylePreset: string;
  /** The description that the server is to understand, and the order for it. */
  compositionDirection: string;
  /** It was changed since the server made a style of it: the next customer may be describing. */
  compositionRedescribed: boolean;
  compositionOrderPending: boolean;
  compositionOrderId: string;
  /** What support needs to find that order. */
  compositionDiagnostic: CompositionFormValues["diagnostic"];
  assistantUndo: AssistantUndo | null;
  lyricReview: LyricReview | null;
  /** Why the last suggested changes could not be made. */
  reviewNotice: string;
}

export const compositionDraftDefaults = (): CompositionDraft => ({
  compositionMode: "vocal",
  compositionModel: "",
  compositionVoice: "auto",
  compositionStylePrompt: "",
  compositionStylePreset: "custom",
  compositionNegativeTags: "",
  compositionOrigin: null,
  compositionCustomized: false,
  compositionPreferences: {},
  compositionVariety: 0,
  compositionAudioWeight: null,
  compositionStyleWeight: null,
  compositionWeirdnessConstraint: null,
  compositionMethod: "manual",
  compositionResult: null,
  compositionStyleId: "",
  compositionStyleVersion: null,
});

export const firstDraft = (): MusicCoverDraft => ({
  ...compositionDraftDefaults(),
  studioOperation: "cover",
  compositionDirection: "",
  compositionRedescribed: false,
  compositionOrderPending: false,
  compositionOrderId: "",
  compositionDiagnostic: null,
  mode: "vocal",
  title: "",
  model: "",
  stylePreset: "custom",
  stylePrompt: "",
  negativeTags: "",
  voice: "auto",
  fidelity: "balanced",
  variety: 1,
  durationMode: "source",
  duration: "",
  audioWeight: null,
  styleWeight: null,
  weirdnessConstraint: null,
  lyrics: "",
  assistantUndo: null,
  lyricReview: null,
  reviewNotice: "",
});

/** The form's fields that a composition keeps under names of its own. */
const COMPOSITION_NAMES = {
  mode: "compositionMode",
  model: "compositionModel",
  voice: "compositionVoice",
  stylePrompt: "compositionStylePrompt",
  stylePreset: "compositionStylePreset",
  negativeTags: "compositionNegativeTags",
  variety: "compositionVariety",
  audioWeight: "compositionAudioWeight",
  styleWeight: "compositionStyleWeight",
  weirdnessConstraint: "compositionWeirdnessConstraint",
} as const;

export type StudioForm = MusicForm & Pick<MusicCoverDraft, "stylePreset">;

/** The draft's fields under the names that `names` gives them. */
export function renamedFields<Names extends Readonly<Record<string, keyof MusicCoverDraft>>>(
  draft: MusicCoverDraft,
  names: Names,
) {
  const fields = Object.entries(names).map(([name, field]) => [name, draft[field]]);
  return Object.fromEntries(fields) as { [Name in keyof Names]: MusicCoverDraft[Names[Name]] };
}

/** The form as it shows now. */
export const formOf = (draft: MusicCoverDraft): StudioForm =>
  draft.studioOperation === "generate" ? { ...draft, ...renamedFields(draft, COMPOSITION_NAMES) } : draft;

/** What a change of the form is to the draft. */
export function draftChanges(
  operation: StudioOperation,
  changes: Partial<StudioForm>,
): Partial<MusicCoverDraft> {
  if (operation !== "generate") return changes;
  const names: Readonly<Record<string, string>> = COMPOSITION_NAMES;
  return Object.fromEntries(Object.entries(changes).map(([name, value]) => [names[name] ?? name, value]));
}
