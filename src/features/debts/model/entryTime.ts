import { text } from "../../../lib/text";

const ISO_TIME = /^\d{4}-\d{2}-\d{2}([T ]\d{2}:\d{2}(:\d{2}(\.\d+)?)?(Z|[+-]\d{2}:\d{2})?)?$/;
const EPOCH_MS = /^\d{12,16}$/;
const DAY_FIRST_TIME = /^(\d{1,2})\/(\d{1,2})\/(\d{4}),?\s*(\d{1,2}):(\d{2})(?::(\d{2}))?/;

/**
 * Epoch ms, or null when the value holds no time. "5/12/2023, 14:30" is the fifth of December; `Date.parse`
 * would read it as the twelfth of May.
 */
export function parseDateValue(value: unknown): number | null {
  if (!value) return null;
  if (typeof value === "number") return Number.isFinite(value) ? value : null;

  const written = text(value);
  if (EPOCH_MS.test(written)) return Number(written);
  const isoTime = ISO_TIME.test(written) ? Date.parse(written.replace(" ", "T")) : NaN;
  if (!Number.isNaN(isoTime)) return isoTime;

  const parts = DAY_FIRST_TIME.exec(written);
  if (!parts) return null;
  const [day = 0, month = 0, year = 0, hour = 0, minute = 0, second = 0] = parts
    .slice(1)
    .map((part) => Number(part ?? 0));
  return new Date(year, month - 1, day, hour, minute, second).getTime();
}

/** The maximum of a JavaScript date. */
const MAX_TIME = 8.64e15;

/** The first of the values that is a time, in epoch ms; 0 if none is. */
export function firstMoment(...values: unknown[]): number {
  for (const value of values) {
    const moment = parseDateValue(value);
    if (moment && Math.abs(moment) <= MAX_TIME) return moment;
  }
  return 0;
}
