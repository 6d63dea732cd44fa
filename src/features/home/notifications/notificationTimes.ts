import { localDay, serverTime, twoDigits } from "../../../lib/dates";
import { bidiLtr } from "../../../lib/display";
import { text } from "../../../lib/text";

const MINUTE_MS = 60_000;

/** The time of a notification, for Arabic text. A value that isn't a time is returned as it was sent. */
export function formatDate(value: unknown, now = new Date()): string {
  const time = serverTime(value);
  if (!time) return text(value);
  const date = new Date(time);
  const hour = date.getHours();
  const clock = `${twoDigits(hour % 12 || 12)}:${twoDigits(date.getMinutes())} ${hour < 12 ? "AM" : "PM"}`;
  if (localDay(date) === localDay(now)) return `اليوم ${bidiLtr(clock)}`;
  return bidiLtr(
    `${twoDigits(date.getDate())}/${twoDigits(date.getMonth() + 1)}/${date.getFullYear()} ${clock}`,
  );
}

/** How long ago the list was brought up to date. */
export function lastSyncText(time: number, now = Date.now()): string {
  const minutes = Math.floor((now - time) / MINUTE_MS);
  if (minutes < 1) return "تم التحديث الآن";
  if (minutes < 60) return `آخر تحديث قبل ${minutes} دقيقة`;
  return `آخر تحديث قبل ${Math.floor(minutes / 60)} ساعة`;
}
