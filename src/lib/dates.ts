import { bidiLtr, unbroken } from "./display";
import { text } from "./text";

export const twoDigits = (value: number) => String(value).padStart(2, "0");

/** A time as a date or in epoch ms. */
export type Moment = Date | number;

const DAY_MS = 24 * 60 * 60 * 1000;
/** Yemen has no daylight saving time. */
const YEMEN_AHEAD_OF_UTC_MS = 3 * 60 * 60 * 1000;

/**
 * A date whose UTC fields show Yemen's day and clock. Don't use the phone's own time zone: phones without network time
 * often have another country's, and then their days differ from the server's.
 */
export const inYemen = (time: Moment): Date => new Date(Number(time) + YEMEN_AHEAD_OF_UTC_MS);

/** Yemen's calendar day as YYYY-MM-DD. */
export function yemenDay(time: Moment): string {
  return inYemen(time).toISOString().slice(0, 10);
}

/** The same day as users read it, DD/MM/YYYY. */
export function writtenDay(time: Moment): string {
  const date = inYemen(time);
  return `${twoDigits(date.getUTCDate())}/${twoDigits(date.getUTCMonth() + 1)}/${date.getUTCFullYear()}`;
}

/** Midnight in Yemen, the given number of calendar days before the time. */
export function daysBefore(time: Moment, days: number): Date {
  return new Date(Date.parse(yemenDay(time)) - YEMEN_AHEAD_OF_UTC_MS - days * DAY_MS);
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

/** A time by Yemen's clock. The short form leaves out the year. */
export function formatDateTime(value?: unknown, short = false): string {
  const moment = serverTime(value) || NaN;
  const time = inYemen(moment);
  if (Number.isNaN(time.getTime())) return "---";
  const day = writtenDay(moment);
  const clock = `${twoDigits(time.getUTCHours())}:${twoDigits(time.getUTCMinutes())}`;
  return `${short ? day.slice(0, "DD/MM".length) : day}, ${clock}`;
}

/** Like `formatDateTime`, but a value that isn't a time is returned as it was sent. */
export const formatServerTime = (value: unknown): string =>
  serverTime(value) ? formatDateTime(value) : text(value) || "---";

/** The short form for Arabic text, where it stays on one line and in its own order. */
export const shortTime = (moment: number): string => bidiLtr(unbroken(formatDateTime(moment, true)));
