import { clamp } from "../../../lib/clamp";
import { positiveNumber } from "../../../lib/numbers";
import type { MusicCoverLimits } from "../catalog/coverCatalog";

/** Whole seconds. */
export interface SongLengthRange {
  min: number;
  max: number;
}

interface SongLength extends Partial<SongLengthRange> {
  duration?: unknown;
  durationMode?: unknown;
  /** The length of the source recording, in seconds. */
  sourceDuration?: unknown;
}

const MIN_SECONDS = 10;
const MAX_SECONDS = 360;
/** The slider's value while the length of the song is unknown. */
const DEFAULT_SECONDS = 180;

/** Returns the server's limits, within those of the slider. An invalid limit is ignored. */
export function songLengthRange(limits: Partial<MusicCoverLimits> = {}): SongLengthRange {
  const lowest = Math.max(MIN_SECONDS, limits.durationMinSeconds ?? MIN_SECONDS);
  const highest = Math.min(MAX_SECONDS, limits.durationMaxSeconds ?? MAX_SECONDS);
  const min = Number.isInteger(lowest) && lowest < highest ? lowest : MIN_SECONDS;
  const max = Number.isInteger(highest) && highest > min ? highest : MAX_SECONDS;
  return { min, max };
}

/** Returns the slider's value. An automatic length is that of the recording. */
export function durationSliderValue({
  duration,
  durationMode,
  sourceDuration,
  min = MIN_SECONDS,
  max = MAX_SECONDS,
}: SongLength) {
  const automatic = durationMode !== "custom";
  const length = automatic ? positiveNumber(sourceDuration) || DEFAULT_SECONDS : Number(duration);
  const seconds = clamp(Number.isFinite(length) ? Math.round(length) : DEFAULT_SECONDS, min, max);
  return { automatic, seconds, fraction: (seconds - min) / (max - min) };
}

/** Returns the length for a value of the slider. */
export function secondsAt(fraction: number, { min, max }: SongLengthRange): number {
  return clamp(Math.round(min + (max - min) * fraction), min, max);
}
