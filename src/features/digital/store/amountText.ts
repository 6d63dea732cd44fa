import { bidiLtr } from "../../../lib/display";

/** Rials exactly as the server wrote them, with their unit. */
export const amountText = (amount: unknown): string => `${bidiLtr(amount)} ر.ي`;
