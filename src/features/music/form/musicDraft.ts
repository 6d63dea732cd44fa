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
import { titleInForm } from "../songTitle";
import { isComposition, type MusicForm, type StudioOperation } from "./musicForm";
import { songInForm } from "./songInForm";

/** The settings of a composed song. */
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
  /** The last style that was applied or that the server has made of a description. */
  compositionResult: CompositionSnapshot | null;
  compositionResultApplied: boolean;
  /** The saved style that is used unchanged; empty after a change. */
  compositionStyleId: string;
  compositionStyleVersion: number | null;
}

/** Switches between the song with and without the assistant's last changes. */
export interface AssistantUndo {
  /** The changed fields: without the changes while `applied` is true, else with them. */
  alternate: Partial<StudioForm> & { lyricReview?: LyricReview | null };
  /** The lyrics as they were before the changes. */
  original: string;
  /** The lyrics as the assistant wrote them. */
  improved: string;
  /** The operation whose style was changed, as a cover and a composition each have their own. */
  operation: StudioOperation;
  /** The assistant's version is in the form. */
  applied: boolean;
  scope: AccountScope;
}

/** Everything that is entered on the create tab. A cover's fields have the same names as in the form. */
export interface MusicCoverDraft extends MusicForm, CompositionDraft {
  /** The recording that is selected as the source, see `songInForm`. */
  recording: string;
  /** The songs for which the title and the length were entered. */
  titleOf: string;
  durationOf: string;
  /** "custom" unless a preset has filled in the style. */
  stylePreset: string;
  /** The description of which the server makes a style, and the order for it. */
  compositionDirection: string;
  /** See `isRedescribed` of `CompositionFormValues`. */
  compositionRedescribed: boolean;
  compositionOrderPending: boolean;
  compositionOrderId: string;
  /** The references with which support finds that order. */
  compositionDiagnostic: CompositionFormValues["diagnostic"];
  assistantUndo: AssistantUndo | null;
  lyricReview: LyricReview | null;
  /** Why the last suggested edits couldn't be applied. */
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
  compositionResultApplied: false,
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
  recording: "",
  titleOf: "",
  durationOf: "",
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

/** The form's fields that a composition stores under other names. */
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

/** Returns the form as it is shown: the cover's or the composition's. */
export function formOf(draft: MusicCoverDraft): StudioForm {
  const form = { ...draft, title: titleInForm(draft) };
  if (isComposition(draft)) return { ...form, ...renamedFields(draft, COMPOSITION_NAMES) };
  return { ...form, durationMode: draft.durationOf === songInForm(draft) ? draft.durationMode : "source" };
}

/** Returns the draft's changes for a change of the form. */
export function draftChanges(
  operation: StudioOperation,
  changes: Partial<StudioForm>,
): Partial<MusicCoverDraft> {
  if (operation !== "generate") return changes;
  const names: Readonly<Record<string, string>> = COMPOSITION_NAMES;
  return Object.fromEntries(Object.entries(changes).map(([name, value]) => [names[name] ?? name, value]));
}
