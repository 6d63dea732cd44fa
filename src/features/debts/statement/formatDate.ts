import { inYemen } from "../../../lib/dates";
import { correctedNow } from "../../../services/serverClock";
import { parseDateValue } from "../model/entryTime";

const DAY = { year: "numeric", month: "2-digit", day: "2-digit", timeZone: "UTC" } as const;
const CLOCK = { hour: "2-digit", minute: "2-digit" } as const;

/** Cached, as creating a formatter takes longer than using it a hundred times. */
const formats = new Map<boolean, Intl.DateTimeFormat>();

function formatFor(withTime: boolean): Intl.DateTimeFormat {
  const format =
    formats.get(withTime) ?? new Intl.DateTimeFormat("ar-YE", { ...DAY, ...(withTime && CLOCK) });
  formats.set(withTime, format);
  return format;
}

/** A day, or a day and its time, by Yemen's clock and as written there. The default is now. */
export function formatDate(value: unknown = correctedNow(), withTime = false): string {
  const time = inYemen((Number(value) || parseDateValue(value)) ?? NaN);
  return Number.isNaN(time.getTime()) ? "---" : formatFor(withTime).format(time);
}
