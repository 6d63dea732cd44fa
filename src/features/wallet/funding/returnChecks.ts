import { isRecord } from "../../../lib/values";

/** After the checkout returns, a few checks are made within two minutes. */
export interface ReturnConfirmation {
  /** Epoch milliseconds at which the window closes. */
  until: number;
  nextAt: number;
  attempts: number;
}

export const RETURN_CHECK_LIMIT = 4;
const WINDOW_MS = 120_000;
/** The pause after each check. */
const GAPS_MS = [15_000, 30_000, 60_000, 60_000];

const isWhole = (value: unknown, minimum: number): value is number =>
  Number.isSafeInteger(value) && Number(value) >= minimum;

export function readConfirmation(value: unknown): ReturnConfirmation | null {
  if (!isRecord(value)) return null;
  const { until, nextAt, attempts } = value;
  if (!isWhole(until, 1) || !isWhole(nextAt, 0) || !isWhole(attempts, 0) || attempts > RETURN_CHECK_LIMIT) {
    return null;
  }
  return { until, nextAt, attempts };
}

export function startConfirmation(now: number): ReturnConfirmation {
  return { until: now + WINDOW_MS, nextAt: now, attempts: 0 };
}

/** Milliseconds until the next check, 0 when it is due; null when there is no window or it is over. */
export function confirmationDelay(confirmation: ReturnConfirmation | undefined, now: number): number | null {
  if (!confirmation) return null;
  const { until, nextAt, attempts } = confirmation;
  const isOpen = attempts < RETURN_CHECK_LIMIT && now < until && nextAt < until;
  if (!isOpen) return null;
  // If the window's end is further away than the window is long, the phone's clock was set back since it was opened.
  return until - now > WINDOW_MS ? 0 : Math.max(0, nextAt - now);
}

/** Counts a check, before it is made. */
export function consumeConfirmation(confirmation: ReturnConfirmation, now: number): ReturnConfirmation {
  const { attempts } = confirmation;
  const until = Math.min(confirmation.until, now + WINDOW_MS);
  return { until, nextAt: now + (GAPS_MS[attempts] ?? WINDOW_MS), attempts: attempts + 1 };
}

/** Puts off the next check; at the window's end or later there is none. */
export function postponeConfirmation(confirmation: ReturnConfirmation, earliest: number): ReturnConfirmation {
  const { until, nextAt } = confirmation;
  return { ...confirmation, nextAt: Math.max(nextAt, Math.min(until, Math.ceil(earliest))) };
}
