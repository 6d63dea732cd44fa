import { bidiLtr, unbroken } from "./display";
import { formatNumber, roundTo, toNumber } from "./numbers";

/** Rials have at most two decimals. */
export function roundMoney(value: unknown): number {
  return roundTo(toNumber(value), 2);
}

/** Without the currency. */
export function formatMoney(value: unknown): string {
  return formatNumber(value, 2);
}

export function rialsText(amount: unknown, maxDecimals: number): string {
  return withUnit(formatNumber(amount, maxDecimals));
}

/**
 * A figure and its unit as one piece: alone, in a sentence, between Latin names, in a message or on a printed page. The
 * outer marks embed it as Arabic, so that whatever stands on both sides keeps its order as well, which an isolate, being
 * neutral, doesn't ensure. The inner ones keep a sign in front of its digits, and let Android, which gives a text the
 * direction of its first strong letter, find the Arabic unit.
 */
export function withUnit(figure: string, unit = "ر.ي"): string {
  return `\u202b${unbroken(`${bidiLtr(figure)} ${unit}`)}\u202c`;
}

/** "MPT" are music points; everything else is paid in rials. */
export const unitOf = (currency: unknown) => (currency === "MPT" ? "نقطة" : "ر.ي");
