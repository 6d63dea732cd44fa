import { bidiLtr } from "../../lib/display";
import { formatNumber } from "../../lib/numbers";

/** Rials with their unit, for Arabic text. */
export const priceText = (amount: unknown): string => `${bidiLtr(formatNumber(amount, 3))} ر.ي`;
