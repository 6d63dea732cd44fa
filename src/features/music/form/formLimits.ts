import { DEFAULT_AI_MUSIC_COVER_LIMITS, type MusicCoverCatalog } from "../catalog/coverCatalog";
import { DEFAULT_AI_MUSIC_COVER_MODELS, type MusicModel } from "../catalog/musicChoices";
import { COMPOSITION_TEXT_LIMIT } from "../composition/compositionRecipe";
import { isComposition, type MusicForm } from "./musicForm";

export interface MusicFormLimits {
  models: readonly MusicModel[];
  /** Taken while the form has none, or one that is no longer offered. */
  preferredModel: MusicModel;
  /** Characters. */
  titleChars: number;
  styleChars: number;
  negativeTagsChars: number;
  lyricsChars: number;
  /** Seconds of a length that the person chooses. */
  durationMinSeconds: number;
  durationMaxSeconds: number;
  /** Seconds of the source recording. */
  sourceMaxSeconds: number;
}

const SOURCE_MAX_SECONDS = 480;
/** As long as lyrics from the assistant can be. */
const ASSISTANT_LYRICS_CHARS = 10_000;

/** As long as there is no catalogue, its defaults hold. */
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

/** How long the lyrics may become. The assistant's may be too long to order: those can still be edited. */
export const lyricsRoom = (current: string, { lyricsChars }: Pick<MusicFormLimits, "lyricsChars">): number =>
  current.length > lyricsChars ? ASSISTANT_LYRICS_CHARS : lyricsChars;

export const acceptsLyrics = (current: string, changed: string, limits: MusicFormLimits): boolean =>
  changed.length <= lyricsRoom(current, limits);

/** The same for the styles to avoid, which the assistant may have added to: too long ones can only be shortened. */
export function acceptsNegativeTags(
  current: string,
  changed: string,
  { negativeTagsChars }: MusicFormLimits,
): boolean {
  return changed.length <= Math.max(negativeTagsChars, current.length - 1);
}
