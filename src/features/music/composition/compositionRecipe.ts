import { asRecord } from "../../../lib/values";
import {
  AI_MUSIC_COVER_VARIETY,
  AI_MUSIC_COVER_VOICES,
  DEFAULT_AI_MUSIC_COVER_MODELS,
  type MusicModel,
  type MusicVoice,
} from "../catalog/musicChoices";

export type MusicMode = "vocal" | "instrumental";

/** The settings of a compiled style, as sent. `compositionRecipe` reads them. */
export type CompositionSettings = Partial<
  Record<
    | "customMode"
    | "instrumental"
    | "model"
    | "voiceGender"
    | "variety"
    | "audioWeight"
    | "styleWeight"
    | "weirdnessConstraint",
    unknown
  >
>;

/** A compiled style: what a song is composed from. */
export interface CompositionSnapshot {
  version: 1;
  compilerVersion: string;
  /** "reviewed_golden" is a reviewed template. */
  kind?: unknown;
  style: string;
  /** The styles to avoid. */
  negativeTags: string;
  settings?: CompositionSettings;
  /** What the server understood from the user's description. */
  brief?: unknown;
  summaryAr?: unknown;
  /** The server's texts about the compilation. */
  warnings?: unknown;
}

/** The form's settings for a compiled style. */
export interface CompositionRecipe {
  model: MusicModel;
  mode: MusicMode;
  voice: MusicVoice;
  variety: number;
  audioWeight: number | null;
  styleWeight: number;
  weirdnessConstraint: number;
}

const COMPILERS = ["music-v6-composition-1", "suno-v6-composition-1"];
/** Characters of the style, and of the styles to avoid. */
export const COMPOSITION_TEXT_LIMIT = 1000;
export const COMPOSITION_WEIGHTS = { styleWeight: 0.7, weirdnessConstraint: 0.3 } as const;
/** As a floating-point number, 0.29 × 100 isn't a whole number. */
const ROUNDING_ERROR = 1e-8;

/** True if a song can be composed from it. */
export function compositionResultApplicable(snapshot: unknown): snapshot is CompositionSnapshot {
  const { version, compilerVersion, kind, style, negativeTags } = asRecord(snapshot);
  const isReviewed = compilerVersion === "reviewed-golden-v1" && kind === "reviewed_golden";
  return (
    version === 1 &&
    (isReviewed || COMPILERS.some((name) => name === compilerVersion)) &&
    typeof style === "string" &&
    style.length >= 1 &&
    style.length <= COMPOSITION_TEXT_LIMIT &&
    typeof negativeTags === "string" &&
    negativeTags.length <= COMPOSITION_TEXT_LIMIT
  );
}

/** Throws with a message for the user if the style can't be used. */
export function compositionRecipe(snapshot: unknown): CompositionRecipe {
  if (!compositionResultApplicable(snapshot)) throw new Error("تعذّر اعتماد النمط.");
  const settings: CompositionSettings = asRecord(snapshot.settings);
  const isInstrumental = Boolean(settings.instrumental);
  return {
    model: chosen(DEFAULT_AI_MUSIC_COVER_MODELS, settings.model || "V6"),
    mode: isInstrumental ? "instrumental" : "vocal",
    voice: isInstrumental ? "auto" : chosen(VOICES, settings.voiceGender || "auto"),
    variety: chosen(VARIETIES, settings.variety ?? 0),
    audioWeight: isInstrumental ? null : readWeight(settings.audioWeight, null),
    styleWeight: readWeight(settings.styleWeight, COMPOSITION_WEIGHTS.styleWeight),
    weirdnessConstraint: readWeight(settings.weirdnessConstraint, COMPOSITION_WEIGHTS.weirdnessConstraint),
  };
}

const VOICES = AI_MUSIC_COVER_VOICES.map(({ id }) => id);
const VARIETIES = AI_MUSIC_COVER_VARIETY.map(({ id }) => id);

function chosen<T>(choices: readonly T[], value: unknown): T {
  const choice = choices.find((offered) => offered === value);
  if (choice === undefined) throw invalidSettings();
  return choice;
}

function readWeight<T>(value: unknown, fallback: T): number | T {
  if (value === undefined || value === null) return fallback;
  if (!isWeight(value)) throw invalidSettings();
  return value;
}

/** From 0 to 1, in whole hundredths. */
function isWeight(value: unknown): value is number {
  if (typeof value !== "number" || !(value >= 0 && value <= 1)) return false;
  return Math.abs(value * 100 - Math.round(value * 100)) < ROUNDING_ERROR;
}

const invalidSettings = () => new Error("إعدادات النمط غير صالحة.");
