import { bidiLtr } from "../../../lib/display";
import { formatNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { amountFieldText, withoutGrouping } from "../../../lib/typedAmount";

/** A number with grouped thousands; nothing is 0, and what is no number stands as it was received. */
export function walletNumber(value: unknown, maxDecimals: number): string {
  const written = text(value);
  return Number.isFinite(Number(written)) ? formatNumber(written, maxDecimals) : written;
}

/** Dollars for Arabic text. */
export function dollarsText(value: unknown): string {
  return bidiLtr(`$${walletNumber(value, 6)}`);
}

/** A coin and its network for Arabic text. */
export const coinText = ({ currency, network }: { currency?: unknown; network?: unknown }): string =>
  bidiLtr(`${text(currency)} / ${text(network)}`);

/** In place of a figure that nobody has told the phone yet. */
export const UNKNOWN_FIGURE = "—";

const AMOUNT_LIMITS = { wholeDigits: 9, decimals: 6 };

/** What an amount field keeps of each change. Digits between two points, joined, would make another amount. */
export function walletFieldText(entered: string): string {
  return /\.\d+\.\d/.test(withoutGrouping(entered)) ? "" : amountFieldText(entered, AMOUNT_LIMITS);
}
