import { bidiLtr } from "../../lib/display";
import { formatNumber } from "../../lib/numbers";

/** A price or a count without its unit. */
export const money = (value: unknown): string => formatNumber(value, 3);

/** Rials with their unit, for Arabic text. */
export const priceText = (amount: unknown): string => `${bidiLtr(money(amount))} ر.ي`;
