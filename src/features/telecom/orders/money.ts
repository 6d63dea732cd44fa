import { formatNumber, roundTo, toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";

/** The amount in a server's text or number, whatever stands around its digits; never negative, 0 when there is none. */
export function parseMoney(value: unknown): number {
  return toNumber(
    text(value)
      .replaceAll("٫", ".")
      .replace(/[^0-9.]/g, ""),
  );
}

export function roundMoney(value: unknown): number {
  return roundTo(toNumber(value), 2);
}

export function formatMoney(value: unknown): string {
  return formatNumber(value, 2);
}
