import { bidiLtr, unbroken } from "./display";
import { formatNumber, roundTo, toNumber } from "./numbers";
import { text } from "./text";

/** Rials have at most two decimals. */
export function roundMoney(value: unknown): number {
  return roundTo(toNumber(value), 2);
}

/** Without the currency. */
export function formatMoney(value: unknown): string {
  return formatNumber(value, 2);
}

/** An amount in rials wherever a person reads it; a received text may hold grouped digits. */
export function rialsText(amount: unknown, maxDecimals: number): string {
  return withUnit(formatNumber(text(amount).replaceAll(",", ""), maxDecimals));
}

/**
 * A figure and its unit as one piece: alone, in a sentence, behind a Latin name, in a message or on a printed page. The
 * outer marks keep the unit behind the figure whatever surrounds them, and Android, which gives a text the direction of
 * its first strong letter, passes over what they enclose. The inner ones keep a sign in front of its digits.
 */
export function withUnit(figure: string, unit = "ر.ي"): string {
  return `\u2067${unbroken(`${bidiLtr(figure)} ${unit}`)}\u2069`;
}

/** "MPT" are music points; everything else is paid in rials. */
export const unitOf = (currency: unknown) => (currency === "MPT" ? "نقطة" : "ر.ي");
