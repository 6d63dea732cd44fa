import { formatNumber, roundTo, toNumber } from "./numbers";

/** Rials have at most two decimals. */
export function roundMoney(value: unknown): number {
  return roundTo(toNumber(value), 2);
}

/** Without the currency. */
export function formatMoney(value: unknown): string {
  return formatNumber(value, 2);
}
