import { formatNumber, roundTo, toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";

/** The Arabic decimal separator reads as the point does. */
export function withDecimalPoint(value: unknown): string {
  return text(value).replace(/٫/g, ".");
}

/** The amount that a text or number holds, whatever stands around its digits; never negative, 0 when there is none. */
export function parseMoney(value: unknown): number {
  return toNumber(withDecimalPoint(value).replace(/[^0-9.]/g, ""));
}

export function roundMoney(value: unknown): number {
  return roundTo(toNumber(value), 2);
}

export function formatMoney(value: unknown): string {
  return formatNumber(value, 2);
}
