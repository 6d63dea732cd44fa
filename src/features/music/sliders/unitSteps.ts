import { clamp } from "../../../lib/clamp";
import { toNumber } from "../../../lib/numbers";

const MAX_STEPS = 1000;
const DEFAULT_STEPS = 100;

/** Returns the number of steps from 0 to 1 for a slider of this precision. */
export function stepCount(precision: unknown = DEFAULT_STEPS): number {
  return clamp(Math.round(toNumber(precision) || DEFAULT_STEPS), 1, MAX_STEPS);
}

/** Rounds the finger's position to the nearest step. */
export function nearestStep(fraction: number, precision?: unknown): number {
  const steps = stepCount(precision);
  return Math.round(unitValue(fraction) * steps) / steps;
}

/** Limits the value to 0 to 1. Anything that isn't a number becomes 0. */
export const unitValue = (value: unknown): number => clamp(toNumber(value), 0, 1);

export const percentOf = (value: unknown): number => Math.round(unitValue(value) * 100);
