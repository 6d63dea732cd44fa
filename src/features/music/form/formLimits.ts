import { DEFAULT_AI_MUSIC_COVER_LIMITS, type MusicCoverCatalog } from "../catalog/coverCatalog";
import { DEFAULT_AI_MUSIC_COVER_MODELS, type MusicModel } from "../catalog/musicChoices";
import { COMPOSITION_TEXT_LIMIT } from "../composition/compositionRecipe";
import { isComposition, type MusicForm } from "./musicForm";

export interface MusicFormLimits {
  models: readonly MusicModel[];
  /** Used if the form has no model, or one that is no longer offered. */
  preferredModel: MusicModel;
  /** Characters. */
  titleChars: number;
  styleChars: number;
  negativeTagsChars: number;
  lyricsChars: number;
  /** Limits of a length that the user chooses, in seconds. */
  durationMinSeconds: number;
  durationMaxSeconds: number;
  /** The maximum length of the source recording, in seconds. */
  sourceMaxSeconds: number;
}

const SOURCE_MAX_SECONDS = 480;
/** The maximum length of the assistant's lyrics. */
const ASSISTANT_LYRICS_CHARS = 10_000;

/** Without a catalogue, the default limits apply. */
export function musicFormLimits(
  form: Pick<MusicForm, "studioOperation">,
  catalog: MusicCoverCatalog | null,
): MusicFormLimits {
  const limits = catalog?.limits ?? DEFAULT_AI_MUSIC_COVER_LIMITS;
  return {
    models: catalog?.models ?? DEFAULT_AI_MUSIC_COVER_MODELS,
    preferredModel: catalog?.defaultModel ?? "V6",
    titleChars: limits.titleChars,
    styleChars: limits.styleChars,
    negativeTagsChars: isComposition(form) ? COMPOSITION_TEXT_LIMIT : limits.negativeTagsChars,
    lyricsChars: limits.lyricsChars,
    durationMinSeconds: limits.durationMinSeconds,
    durationMaxSeconds: limits.durationMaxSeconds,
    sourceMaxSeconds: catalog?.maxDurationSeconds || SOURCE_MAX_SECONDS,
  };
}

/** The maximum length while typing. The assistant's lyrics can be too long to order, but can still be edited. */
export const lyricsMaxLength = (
  current: string,
  { lyricsChars }: Pick<MusicFormLimits, "lyricsChars">,
): number => (current.length > lyricsChars ? ASSISTANT_LYRICS_CHARS : lyricsChars);

export const acceptsLyrics = (current: string, changed: string, limits: MusicFormLimits): boolean =>
  changed.length <= lyricsMaxLength(current, limits);

/** The assistant can add too many styles to avoid. Such a text can only get shorter. */
export function acceptsNegativeTags(
  current: string,
  changed: string,
  { negativeTagsChars }: MusicFormLimits,
): boolean {
  return changed.length <= Math.max(negativeTagsChars, current.length - 1);
}
