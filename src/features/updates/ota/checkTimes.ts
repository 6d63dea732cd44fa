import { isRecord, parseJson, type Values } from "../../../lib/values";

/** What is stored of the checks so far; fields that other versions wrote travel along. */
export interface OtaRetryRecord extends Values {
  /** Epoch ms at which the last pointer was asked for. */
  lastAttempt?: unknown;
  /** Epoch ms at which a failed check may be repeated, 0 without one. */
  retryAt?: unknown;
  failures?: unknown;
  /** Of the last pointer whose update was downloaded. */
  generation?: unknown;
}

const MAX_FAILURES = 16;
const FIRST_DELAY_MS = 60_000;
const LONGEST_DELAY_MS = 900_000;

/** Null when the stored text is no record, which then has to be replaced. */
export function readRetryRecord(stored: string | null): OtaRetryRecord | null {
  if (!stored) return {};
  const record = parseJson(stored);
  return isRecord(record) ? record : null;
}

export function storedFailures({ failures }: OtaRetryRecord): number {
  const count = Number.isSafeInteger(failures) ? Number(failures) : 0;
  return Math.min(MAX_FAILURES, Math.max(0, count));
}

/**
 * It is the second in which the update was made, so that one from the future counts for nothing. On a phone whose clock is
 * behind that may be any: the engine itself takes no older update than the running one.
 */
export function storedGeneration({ generation }: OtaRetryRecord, now: number): number {
  const seconds = Number(generation ?? 0);
  return seconds * 1000 <= now ? seconds : 0;
}

/** When the next check is due; at once for a phone whose clock went back. */
export function checkDueAt(record: OtaRetryRecord, now: number, ttl: number): number {
  const lastAttempt = Number(record.lastAttempt ?? 0);
  if (!lastAttempt || now < lastAttempt) return now;
  const retryAt = Number(record.retryAt);
  return retryAt > 0 ? retryAt : lastAttempt + ttl;
}

/** How long to wait after so many failures in a row. */
export function retryDelay(failures: number): number {
  const doublings = Math.min(4, Math.max(0, failures - 1));
  return Math.min(LONGEST_DELAY_MS, FIRST_DELAY_MS * 2 ** doublings);
}
