import { bidiLtr } from "../../../lib/display";
import { formatNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { amountFieldText, withoutGrouping } from "../../../lib/typedAmount";

/** A number with grouped thousands. A missing value is 0, and a text that isn't a number stays unchanged. */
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

/** Shown instead of an amount that isn't loaded yet. */
export const UNKNOWN_FIGURE = "—";

const AMOUNT_LIMITS = { wholeDigits: 9, decimals: 6 };

/** The amount field's text after a change. Empty for a number with two points: without one of them it is another amount. */
export function walletFieldText(entered: string): string {
  return /\.\d+\.\d/.test(withoutGrouping(entered)) ? "" : amountFieldText(entered, AMOUNT_LIMITS);
}
