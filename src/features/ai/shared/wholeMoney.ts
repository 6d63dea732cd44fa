import { withUnit } from "../../../lib/money";
import { formatNumber, positiveNumber } from "../../../lib/numbers";

/** Whole units with their name; empty when there is nothing to pay or no price. */
export function wholeMoney(amount: unknown, unit = "ر.ي"): string {
  const positive = positiveNumber(amount);
  return positive ? withUnit(formatNumber(positive, 0), unit) : "";
}
