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
  /** Seconds of the recording that the song is made from. */
  sourceDuration?: unknown;
}

const SHORTEST = 10;
const LONGEST = 360;
/** Where the slider stands as long as nothing says how long the song will be. */
const USUAL = 180;

/** What the server allows of what the slider can show; a bound that makes no sense is left out. */
export function songLengthRange(limits: Partial<MusicCoverLimits> = {}): SongLengthRange {
  const lowest = Math.max(SHORTEST, limits.durationMinSeconds ?? SHORTEST);
  const highest = Math.min(LONGEST, limits.durationMaxSeconds ?? LONGEST);
  const min = Number.isInteger(lowest) && lowest < highest ? lowest : SHORTEST;
  const max = Number.isInteger(highest) && highest > min ? highest : LONGEST;
  return { min, max };
}

/** Where the slider stands, from 0 to 1. An automatic length follows the recording. */
export function durationSliderValue({
  duration,
  durationMode,
  sourceDuration,
  min = SHORTEST,
  max = LONGEST,
}: SongLength) {
  const automatic = durationMode !== "custom";
  const length = automatic ? positiveNumber(sourceDuration) || USUAL : Number(duration);
  const seconds = clamp(Number.isFinite(length) ? Math.round(length) : USUAL, min, max);
  return { automatic, seconds, fraction: (seconds - min) / (max - min) };
}

/** The length that a place on the slider stands for. */
export function secondsAt(fraction: number, { min, max }: SongLengthRange): number {
  return clamp(Math.round(min + (max - min) * fraction), min, max);
}
