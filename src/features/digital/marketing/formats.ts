import { inYemen, serverTime } from "../../../lib/dates";
import { formatNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";

/** A price or a count without its unit. */
export const formatSmmNumber = (value: unknown): string => formatNumber(value, 3);

/** A time of the server by Yemen's clock. A text that isn't a time is returned unchanged. */
export function formatSmmDate(value: unknown): string {
  const written = text(value);
  const time = serverTime(written);
  if (!time) return written || "—";
  return inYemen(time).toLocaleString("ar-YE", {
    year: "numeric",
    month: "short",
    day: "numeric",
    hour: "2-digit",
    minute: "2-digit",
    timeZone: "UTC",
  });
}

/** The minimum and maximum quantity, with the minimum at the right. */
export const rangeText = ({ min, max }: { min: number; max: number }): string =>
  `${formatSmmNumber(min)} — ${formatSmmNumber(max)}`;
