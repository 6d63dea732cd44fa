import type { MusicFidelity, MusicVoice } from "../catalog/musicChoices";
import type { MusicMode } from "../composition/compositionRecipe";
import type { MusicWeights } from "./formWeights";

/** What the studio is asked for. "generate" composes a song; all others work on a recording. */
export type StudioOperation = "cover" | "generate" | "separation" | "wav";

/**
 * What the person has entered, as the form shows it now. Covers and compositions keep most fields apart; the rules of
 * this folder only see those of the one that is open. A weight is null until the person sets it.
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
