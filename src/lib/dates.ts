import { bidiLtr, unbroken } from "./display";
import { text } from "./text";

export const twoDigits = (value: number) => String(value).padStart(2, "0");

/** The local calendar day as YYYY-MM-DD. */
export function localDay(date: Date): string {
  return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}

/** Local midnight, the given number of calendar days before the date. */
export function daysBefore(date: Date, days: number): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() - days);
}

/** True if `at` is less than `lifetimeMs` ago. A time in the future, from a clock that was ahead, doesn't count. */
export function isFresh(at: number, lifetimeMs: number, now = Date.now()): boolean {
  return at <= now && now - at < lifetimeMs;
}

/** Day, time and the zone's offset from UTC. Databases write "+00" and " UTC", which Hermes can't parse. */
const DATE_TIME =
  /^(\d{4}-\d{2}-\d{2})[ T](\d{2}:\d{2}(?::\d{2}(?:\.\d{1,3})?)?)\d*(?: ?([+-]\d{2}):?(\d{2})?)?(?: ?(?:Z|UTC|GMT))?$/i;

const EPOCH_MS = /^\d{12,15}$/;

/** A time from the server in epoch ms; 0 if the value isn't a time. Without a zone it is UTC. */
export function serverTime(value: unknown): number {
  if (typeof value === "number") return Number.isFinite(value) ? value : 0;
  const written = text(value);
  if (EPOCH_MS.test(written)) return Number(written);
  const [, day, time, hours = "+00", minutes = "00"] = DATE_TIME.exec(written) ?? [];
  return Date.parse(day ? `${day}T${time}${hours}:${minutes}` : written) || 0;
}

/** A time in the phone's time zone. The short form leaves out the year. */
export function formatDateTime(value?: unknown, short = false): string {
  const time = new Date(serverTime(value) || NaN);
  if (Number.isNaN(time.getTime())) return "---";
  const day = `${twoDigits(time.getDate())}/${twoDigits(time.getMonth() + 1)}`;
  const clock = `${twoDigits(time.getHours())}:${twoDigits(time.getMinutes())}`;
  return short ? `${day}, ${clock}` : `${day}/${time.getFullYear()}, ${clock}`;
}

/** Like `formatDateTime`, but a value that isn't a time is returned as it was sent. */
export const formatServerTime = (value: unknown): string =>
  serverTime(value) ? formatDateTime(value) : text(value) || "---";

/** The short form for Arabic text, where it stays on one line and in its own order. */
export const shortTime = (moment: number): string => bidiLtr(unbroken(formatDateTime(moment, true)));
