import { serverTime } from "../../../lib/dates";
import { text } from "../../../lib/text";
import { money as formatSmmNumber } from "../price";

export { formatSmmNumber };

/** A server's moment in the phone's own time; what is no moment stays as it was written. */
export function formatSmmDate(value: unknown): string {
  const written = text(value);
  const time = serverTime(written);
  if (!time) return written || "—";
  return new Date(time).toLocaleString("ar-YE", {
    year: "numeric",
    month: "short",
    day: "numeric",
    hour: "2-digit",
    minute: "2-digit",
  });
}

/** The least and the largest quantity, the least at the right. */
export const rangeText = ({ min, max }: { min: number; max: number }): string =>
  `${formatSmmNumber(min)} — ${formatSmmNumber(max)}`;
