import type { MusicFidelity, MusicVoice } from "../catalog/musicChoices";
import type { MusicMode } from "../composition/compositionRecipe";
import type { MusicWeights } from "./formWeights";

/** What is ordered. "generate" composes a song; all others start from a recording. */
export type StudioOperation = "cover" | "generate" | "separation" | "wav";

/**
 * What the user has entered, as the form shows it now. Covers and compositions have separate values for most fields,
 * and the rules of this folder only get those of the open one. A weight is null until the user sets it.
 */
export interface MusicForm extends MusicWeights<number | null> {
  studioOperation: StudioOperation;
  mode: MusicMode;
  title: string;
  model: string;
  stylePrompt: string;
  negativeTags: string;
  voice: MusicVoice;
  fidelity: MusicFidelity;
  variety: number;
  /** "source": as long as the recording. */
  durationMode: "source" | "custom";
  /** Whole seconds. */
  duration: string;
  lyrics: string;
}

export const isComposition = ({ studioOperation }: Pick<MusicForm, "studioOperation">): boolean =>
  studioOperation === "generate";
