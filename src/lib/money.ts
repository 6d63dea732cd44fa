import { bidiLtr, unbroken } from "./display";
import { formatNumber, roundTo, toNumber } from "./numbers";
import { text } from "./text";

/** Rials have at most two decimals. */
export function roundMoney(value: unknown): number {
  return roundTo(toNumber(value), 2);
}

/** Reads an amount from the server, also with a unit or grouped digits. Never negative; 0 if there is none. */
export function parseMoney(value: unknown): number {
  return toNumber(
    text(value)
      .replaceAll("٫", ".")
      .replace(/[^0-9.]|\.(?!\d)/g, ""),
  );
}

/** Without the currency. */
export function formatMoney(value: unknown): string {
  return formatNumber(value, 2);
}

export function rialsText(amount: unknown, maxDecimals: number): string {
  return withUnit(formatNumber(amount, maxDecimals));
}

/**
 * Keeps a figure and its unit together and in order: alone, in a sentence, between Latin names, in a message or on a
 * printed page. The outer marks embed them as right-to-left text, so that the texts on both sides keep their order,
 * too. An isolate is neutral and wouldn't ensure that. The inner marks keep a sign before its digits. They also let
 * Android, which takes a text's direction from its first strong letter, find the Arabic unit.
 */
export function withUnit(figure: string, unit = "ر.ي"): string {
  return `\u202b${unbroken(`${bidiLtr(figure)} ${unit}`)}\u202c`;
}

/** "MPT" are music points; everything else is paid in rials. */
export const unitOf = (currency: unknown) => (currency === "MPT" ? "نقطة" : "ر.ي");
