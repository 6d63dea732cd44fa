/*
 * Computes how long to wait before the next automatic check of a pending payment. The confirmation
 * window after a checkout's return takes precedence over the server's retry interval.
 */
import type { FundingState } from "./fundingState";
import { automaticPaymentCheckAllowed, retryDelayMs } from "./paymentRules";

const RETRY_LIMIT = 3;
const MAX_DELAY_MS = 300_000;

/** Milliseconds until the next automatic check, or null. `retries`: how many were made so far. */
export function nextCheckDelay(state: FundingState, retries: number, now: number): number | null {
  const { phase, busy, catalog, payment, returnTracking, confirmationDelayMs } = state;
  if (phase !== "pending" || busy || catalog?.trackingAvailable === false) return null;
  // Returns before the retry count and the tracking limit are looked at, as the window brings its
  // own delays.
  if (returnTracking) return confirmationDelayMs;

  if (!payment || payment.retryAfterSeconds === null || retries >= RETRY_LIMIT) return null;
  const delay = retryDelayMs(payment);
  const isAllowedThen = automaticPaymentCheckAllowed(payment, now + delay);
  return delay <= MAX_DELAY_MS && isAllowedThen ? delay : null;
}
