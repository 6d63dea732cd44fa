import { inYemen, serverTime, twoDigits, writtenDay, yemenDay, type Moment } from "../../../lib/dates";
import { bidiLtr } from "../../../lib/display";
import { text } from "../../../lib/text";
import { serverNow } from "../../../services/serverClock";

const MINUTE_MS = 60_000;

/** The time of a notification, for Arabic text. A value that isn't a time is returned as it was sent. */
export function formatDate(value: unknown, now: Moment = serverNow()): string {
  const time = serverTime(value);
  if (!time) return text(value);
  const date = inYemen(time);
  const hour = date.getUTCHours();
  const clock = `${twoDigits(hour % 12 || 12)}:${twoDigits(date.getUTCMinutes())} ${hour < 12 ? "AM" : "PM"}`;
  if (yemenDay(time) === yemenDay(now)) return `اليوم ${bidiLtr(clock)}`;
  return bidiLtr(`${writtenDay(time)} ${clock}`);
}

/** How long ago the list was brought up to date. */
export function lastSyncText(time: number, now = Date.now()): string {
  const minutes = Math.floor((now - time) / MINUTE_MS);
  if (minutes < 1) return "تم التحديث الآن";
  if (minutes < 60) return `آخر تحديث قبل ${minutes} دقيقة`;
  return `آخر تحديث قبل ${Math.floor(minutes / 60)} ساعة`;
}
