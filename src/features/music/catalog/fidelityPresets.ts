import { roundTo } from "../../../lib/numbers";
import { asRecord, firstPresent } from "../../../lib/values";
import type { MusicFidelity } from "./musicChoices";

/** Each from 0 to 1, in hundredths. */
interface FidelityWeights {
  /** How much of the source is kept. */
  audio_weight: number;
  /** How closely the style is followed. */
  style_weight: number;
  /** How freely the server experiments. */
  weirdness_constraint: number;
}

export type FidelityPresets = Readonly<Record<MusicFidelity, Readonly<FidelityWeights>>>;

export const DEFAULT_AI_MUSIC_COVER_FIDELITY_PRESETS: FidelityPresets = {
  faithful: { audio_weight: 0.85, style_weight: 0.45, weirdness_constraint: 0.15 },
  balanced: { audio_weight: 0.7, style_weight: 0.65, weirdness_constraint: 0.35 },
  creative: { audio_weight: 0.5, style_weight: 0.8, weirdness_constraint: 0.6 },
};

export function normalizeFidelityPresets(presets: unknown = {}): FidelityPresets {
  const given = asRecord(presets);
  return {
    faithful: readWeights(given.faithful, DEFAULT_AI_MUSIC_COVER_FIDELITY_PRESETS.faithful),
    balanced: readWeights(given.balanced, DEFAULT_AI_MUSIC_COVER_FIDELITY_PRESETS.balanced),
    creative: readWeights(given.creative, DEFAULT_AI_MUSIC_COVER_FIDELITY_PRESETS.creative),
  };
}

function readWeights(preset: unknown, defaults: FidelityWeights): FidelityWeights {
  const given = asRecord(preset);
  return {
    audio_weight: readWeight(given.audio_weight, given.audioWeight, defaults.audio_weight),
    style_weight: readWeight(given.style_weight, given.styleWeight, defaults.style_weight),
    weirdness_constraint: readWeight(
      given.weirdness_constraint,
      given.weirdnessConstraint,
      defaults.weirdness_constraint,
    ),
  };
}

/** A weight out of bounds is an error of the server, so it isn't rounded to the nearest valid one. */
function readWeight(value: unknown, otherwise: unknown, fallback: number): number {
  const weight = Number(firstPresent(value, otherwise));
  return weight >= 0 && weight <= 1 ? roundTo(weight, 2) : fallback;
}
