import type { LyricDisplayWord } from "./providerTiming";
import { matchingKey } from "./wordForms";

const LONG_S = 7;
const VERY_LONG_S = 11;
const USUAL_S = 1.6;
/** The maximum number of words before a word that are compared. */
const MAX_CONTEXT = 3;
const GAP_S = 0.015;

const isTypical = (duration: number) => duration >= 0.1 && duration <= 6.6;
const isComparable = (duration: number) => duration > 0.08 && duration < 6.6;
const clamp = (value: number, min: number, max: number) => Math.min(max, Math.max(min, value));

function median(values: readonly number[]): number | undefined {
  const sorted = [...values].sort((a, b) => a - b);
  const upper = sorted[Math.floor(sorted.length / 2)];
  const lower = sorted[Math.floor((sorted.length - 1) / 2)];
  return upper === undefined || lower === undefined ? undefined : (upper + lower) / 2;
}

/**
 * Corrects when words end. No start changes. If the last word of a line also lasts through the music after it, it is
 * shortened, by comparison with its other occurrences or else with the words before it. Every word ends before the next
 * one starts. Words with the same start were timed together and share their time.
 */
export function repairTimes(words: readonly LyricDisplayWord[]): LyricDisplayWord[] {
  const timedTogether = new Map<number, number>();
  for (const { startS } of words) timedTogether.set(startS, (timedTogether.get(startS) ?? 0) + 1);
  // All durations are read before the first correction, so that no correction depends on another one.
  const durations = words.map(
    ({ startS, endS }) => Math.max(0, endS - startS) / (timedTogether.get(startS) ?? 1),
  );
  const keys = words.map(({ word }) => matchingKey(word));
  const durationAt = (index: number) => durations[index] ?? 0;

  /** How many words before two occurrences are the same, and how much slower the first one is sung. */
  function compare(index: number, other: number) {
    const ratios: number[] = [];
    let context = 0;
    for (let back = 1; back <= MAX_CONTEXT; back += 1) {
      const key = keys[index - back];
      if (key === undefined || key !== keys[other - back]) break;
      context = back;
      const [here, there] = [durationAt(index - back), durationAt(other - back)];
      if (isComparable(here) && isComparable(there)) ratios.push(here / there);
    }
    return { context, tempo: clamp(median(ratios) ?? 1, 0.67, 1.5) };
  }

  /** The median of the five nearest occurrences that have the most words before them in common. */
  function estimate(index: number): number | undefined {
    const occurrences = durations
      .map((duration, other) => ({ duration, other }))
      .filter(({ duration, other }) => other !== index && keys[other] === keys[index] && isTypical(duration))
      .map(({ duration, other }) => {
        const { context, tempo } = compare(index, other);
        return { context, distance: Math.abs(index - other), sung: duration * tempo };
      })
      .sort((a, b) => b.context - a.context || a.distance - b.distance);
    const closest = occurrences.filter(({ context }) => context === occurrences[0]?.context);
    return median(closest.slice(0, 5).map(({ sung }) => sung));
  }

  /** The maximum duration of a line's last word. */
  function maxDurationAt(index: number): number {
    const duration = durationAt(index);
    if (duration <= LONG_S) return duration;
    const sung = estimate(index);
    if (sung !== undefined) {
      return duration > Math.max(LONG_S, sung * 2.6 + 1) ? clamp(sung * 1.35 + 0.35, 0.85, 6.6) : duration;
    }
    if (duration <= VERY_LONG_S) return duration;
    const usual = median(durations.slice(Math.max(0, index - 6), index).filter(isTypical)) ?? USUAL_S;
    return clamp(usual * 2 + 0.7, 1.4, 7.2);
  }

  return words.map((word, index) => {
    const { startS, lineEnd } = word;
    const maxDuration = lineEnd ? maxDurationAt(index) : durationAt(index);
    const repaired = word.endS - Math.max(0, durationAt(index) - maxDuration);
    const next = words[index + 1];
    const limit = next ? Math.max(startS, next.startS - GAP_S) : Infinity;
    return { ...word, endS: Math.max(startS, Math.min(repaired, limit)) };
  });
}
