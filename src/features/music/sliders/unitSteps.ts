import { clamp } from "../../../lib/clamp";
import { toNumber } from "../../../lib/numbers";

const MOST_STEPS = 1000;
const USUAL_STEPS = 100;

/** What a slider of this precision can be set to: that many steps from 0 to 1. */
export function stepCount(precision: unknown = USUAL_STEPS): number {
  return clamp(Math.round(toNumber(precision) || USUAL_STEPS), 1, MOST_STEPS);
}

/** The step that lies nearest to where the finger is. */
export function nearestStep(fraction: number, precision?: unknown): number {
  const steps = stepCount(precision);
  return Math.round(unitValue(fraction) * steps) / steps;
}

/** A value that fits on the slider; one that is no number stands at 0. */
export const unitValue = (value: unknown): number => clamp(toNumber(value), 0, 1);

export const percentOf = (value: unknown): number => Math.round(unitValue(value) * 100);
