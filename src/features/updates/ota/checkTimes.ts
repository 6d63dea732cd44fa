import { isRecord, parseJson, type Values } from "../../../lib/values";

/** What is stored about the checks so far. Fields of other versions of the app are kept. */
export interface OtaRetryRecord extends Values {
  /** Epoch ms at which the last pointer was requested. */
  lastAttempt?: unknown;
  /** Epoch ms at which a failed check may be repeated, 0 without one. */
  retryAt?: unknown;
  failures?: unknown;
  /** The generation of the last downloaded update. */
  generation?: unknown;
}

const MAX_FAILURES = 16;
const FIRST_DELAY_MS = 60_000;
const MAX_DELAY_MS = 900_000;

/** Returns null if the stored text isn't a record and has to be replaced. */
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
 * The generation is the time at which the update was made, in seconds. One from the future counts as 0. If the phone's
 * clock is behind, that can be any: expo-updates itself accepts no older update than the running one.
 */
export function storedGeneration({ generation }: OtaRetryRecord, now: number): number {
  const seconds = Number(generation ?? 0);
  return seconds * 1000 <= now ? seconds : 0;
}

/** When the next check is due: at once if the phone's clock was set back. */
export function checkDueAt(record: OtaRetryRecord, now: number, ttl: number): number {
  const lastAttempt = Number(record.lastAttempt ?? 0);
  if (!lastAttempt || now < lastAttempt) return now;
  const retryAt = Number(record.retryAt);
  return retryAt > 0 ? retryAt : lastAttempt + ttl;
}

/** How long to wait after the given number of failures in a row. */
export function retryDelay(failures: number): number {
  const doublings = Math.min(4, Math.max(0, failures - 1));
  return Math.min(MAX_DELAY_MS, FIRST_DELAY_MS * 2 ** doublings);
}
