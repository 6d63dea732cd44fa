import { withUnit } from "../../../lib/money";
import { formatNumber, positiveNumber } from "../../../lib/numbers";

/** The amount in whole units; empty without an amount above 0. */
export function wholeMoney(amount: unknown, unit = "ر.ي"): string {
  const positive = positiveNumber(amount);
  return positive ? withUnit(formatNumber(positive, 0), unit) : "";
}
