/*
 * Checks when the next automatic payment check is due, with a fixed clock and no real timers. Each
 * case changes a few fields of a pending payment or of the screen's state and compares the delay
 * in milliseconds, where null means that no check is planned.
 */
import { nextCheckDelay } from "./checkTimer";
import { INITIAL_FUNDING_STATE, type FundingState } from "./fundingState";
import { readCatalog, type FundingPayment } from "./serverRecords";

const NOW = 1_000_000;

const delayFor = (payment: Partial<FundingPayment>, state: Partial<FundingState> = {}, retries = 0) =>
  nextCheckDelay(
    { ...INITIAL_FUNDING_STATE, phase: "pending", payment: { reference: "MV-1", ...payment }, ...state },
    retries,
    NOW,
  );

it("retries at the server's pace, at most three times and never past the tracking limit", () => {
  // A missing interval becomes 30 seconds and 5 is raised to 15, while 300 is the longest one
  // accepted.
  expect([5, undefined, 60, 300].map((retryAfterSeconds) => delayFor({ retryAfterSeconds }))).toEqual([
    15_000, 30_000, 60_000, 300_000,
  ]);
  expect([null, 301].map((retryAfterSeconds) => delayFor({ retryAfterSeconds }))).toEqual([null, null]);
  // The check must fall before the limit: a delay of 30,000 ms fits into 30,001 but not into
  // 30,000.
  expect(delayFor({ trackingExpiresAt: NOW + 30_001 })).toBe(30_000);
  expect(delayFor({ trackingExpiresAt: NOW + 30_000 })).toBeNull();
  expect(delayFor({ trackingPaused: true })).toBeNull();
  expect(delayFor({}, {}, 3)).toBeNull();
});

it("follows only the confirmation window once there is one, and waits while an action is running", () => {
  expect(delayFor({}, { returnTracking: true, confirmationDelayMs: 700 })).toBe(700);
  expect(delayFor({}, { returnTracking: true, confirmationDelayMs: null })).toBeNull();
  expect(delayFor({}, { busy: true })).toBeNull();
  expect(delayFor({}, { phase: "result" })).toBeNull();
  expect(delayFor({}, { catalog: readCatalog({ trackingAvailable: false }) })).toBeNull();
});
