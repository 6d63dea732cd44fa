import { clamp } from "../../../lib/clamp";
import { roundTo } from "../../../lib/numbers";
import { ownValue } from "../../../lib/values";
import type { MusicCoverCatalog } from "../catalog/coverCatalog";
import { DEFAULT_AI_MUSIC_COVER_FIDELITY_PRESETS } from "../catalog/fidelityPresets";
import { COMPOSITION_WEIGHTS } from "../composition/compositionRecipe";
import { isComposition, type MusicForm } from "./musicForm";

/** Each from 0 to 1, in hundredths. */
export interface MusicWeights<Weight = number> {
  /** How much of the source is kept. */
  audioWeight: Weight;
  /** How closely the style is followed. */
  styleWeight: Weight;
  /** How freely the server experiments. */
  weirdnessConstraint: Weight;
}

type Catalog = Pick<MusicCoverCatalog, "fidelityPresets"> | null;
type WeighedForm = Pick<MusicForm, "studioOperation" | "fidelity" | keyof MusicWeights>;

/** Returns the weights of a preset. An unknown preset counts as "balanced". */
function normalizePresetWeights(catalog: Catalog, preset: string): MusicWeights {
  const presets = catalog?.fidelityPresets ?? DEFAULT_AI_MUSIC_COVER_FIDELITY_PRESETS;
  const weights = ownValue(presets, preset) ?? presets.balanced;
  return {
    audioWeight: toWeight(weights.audio_weight),
    styleWeight: toWeight(weights.style_weight),
    weirdnessConstraint: toWeight(weights.weirdness_constraint),
  };
}

const toWeight = (value: number) => clamp(roundTo(value, 2), 0, 1);

/** The values that the sliders show. */
export function effectiveWeights(form: WeighedForm, catalog: Catalog): MusicWeights {
  const preset = isComposition(form)
    ? { audioWeight: 0.5, ...COMPOSITION_WEIGHTS }
    : normalizePresetWeights(catalog, form.fidelity);
  return {
    audioWeight: form.audioWeight ?? preset.audioWeight,
    styleWeight: form.styleWeight ?? preset.styleWeight,
    weirdnessConstraint: form.weirdnessConstraint ?? preset.weirdnessConstraint,
  };
}

/** Returns the form's weights after a slider was moved. In a cover, the first move also fixes the other weights. */
export function withMovedWeight(
  form: WeighedForm,
  catalog: Catalog,
  moved: keyof MusicWeights,
  value: number,
): MusicWeights<number | null> {
  const { audioWeight, styleWeight, weirdnessConstraint } = form;
  const set = { audioWeight, styleWeight, weirdnessConstraint };
  const isFirst = Object.values(set).every((weight) => weight === null);
  const others = isFirst && !isComposition(form) ? normalizePresetWeights(catalog, form.fidelity) : set;
  return Number.isFinite(value) ? { ...others, [moved]: toWeight(value) } : set;
}
