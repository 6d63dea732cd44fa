import { positiveNumber } from "./numbers";
import { toLatinDigits } from "./text";

/**
 * Amounts as people type and paste them: "1,500" and "١٬٥٠٠" are 1500, "12,5" and "١٢٫٥" are 12.5.
 *
 * While typing, a field keeps and shows `amountFieldText` of each change:
 *   onChangeText={(entered) => setAmount(amountFieldText(entered, { wholeDigits: 9, decimals: 2 }))}
 * What it holds is read by `readAmount` as a number, or by `plainAmount` as a text for the server.
 */

export interface AmountLimits {
  /** The most digits before the decimal point. */
  wholeDigits: number;
  /** The most digits behind it. */
  decimals: number;
}

/** Before exactly three digits a comma groups thousands. */
const GROUPING_COMMA = /(?<=\d),(?=\d{3}(?!\d))/g;
/** Zeros are no thousands. */
const COMMA_BEHIND_ZERO = /(^|(?<![\d.,])0+),/g;
/** A second point tells that the first is no decimal one either. */
const GROUPED_BY_POINTS = /(?<![\d.,])\d{1,3}(?:\.\d{3}){2,}(?![\d.])/g;
/** Where no decimals are taken, one point may group thousands as well. */
const THOUSANDS = /^[1-9]\d{0,2}$/;
const GROUPING_POINT = /(?<![\d.,])([1-9]\d{0,2})\.(?=\d{3}(?!\d))/g;
const AMOUNT = /(?:^\.)?\d[\d.,]*/g;

/** A text with its amounts in Latin digits and ungrouped; a comma that is left stands before decimals. */
export function withoutGrouping(typed: unknown, hasDecimals = true): string {
  const written = toLatinDigits(typed)
    .trim()
    .replaceAll("٬", "")
    .replaceAll("٫", ".")
    .replaceAll("،", ",")
    .replace(GROUPED_BY_POINTS, (amount) => amount.replaceAll(".", ""))
    .replace(COMMA_BEHIND_ZERO, "$1.")
    .replace(GROUPING_COMMA, "");
  return hasDecimals ? written : written.replace(GROUPING_POINT, "$1");
}

/**
 * The text to keep after a change. A mark stays while a further digit may still turn it into a grouping one. Several
 * numbers at once give the empty text: joined, they would make another amount.
 */
export function amountFieldText(entered: string, { wholeDigits, decimals }: AmountLimits): string {
  const written = withoutGrouping(entered, decimals > 0);
  if (written === ".") return written;
  const [amount = "", another] = written.match(AMOUNT) ?? [];
  if (another) return "";

  const [whole = ""] = amount.split(/[.,]/);
  const mark = amount.charAt(whole.length);
  const rest = amount.slice(whole.length).replace(/\D/g, "");
  const mayGroup = mark === "," || (mark === "." && !decimals && THOUSANDS.test(whole));
  const isOpen = mayGroup && rest.length < 3;
  return whole.slice(0, wholeDigits) + (isOpen ? mark + rest : mark && `.${rest.slice(0, decimals)}`);
}

/** With nothing but a point before the decimals; what is no amount stays as it is written. */
export function plainAmount(typed: unknown): string {
  return withoutGrouping(typed).replace(",", ".");
}

/** 0 when the text is no amount. */
export function readAmount(typed: unknown): number {
  return positiveNumber(plainAmount(typed));
}
