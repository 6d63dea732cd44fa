import { positiveNumber } from "./numbers";
import { toLatinDigits, visibleText } from "./text";

/**
 * Amounts as people type and paste them: "1,500" and "١٬٥٠٠" are 1500, "12,5" and "١٢٫٥" are 12.5.
 *
 * While typing, a field keeps and shows `amountFieldText` of each change:
 *   onChangeText={(entered) => setAmount(amountFieldText(entered, { wholeDigits: 9, decimals: 2 }))}
 * `readAmount` reads this text as a number, `plainAmount` as a text for the server.
 */

export interface AmountLimits {
  /** The maximum number of digits before the decimal point. */
  wholeDigits: number;
  /** The maximum number of digits after it. */
  decimals: number;
}

/** A comma before exactly three digits groups thousands. */
const GROUPING_COMMA = /(?<=\d),(?=\d{3}(?!\d))/g;
/** After zeros alone, a comma separates decimals: "0,500" is 0.5. */
const COMMA_BEHIND_ZERO = /(^|(?<![\d.,])0+),/g;
/** If there are several points, they all group thousands: "1.000.000". */
const GROUPED_BY_POINTS = /(?<![\d.,])\d{1,3}(?:\.\d{3}){2,}(?![\d.])/g;
/** In a field without decimals, a single point can group thousands, too: "1.500" is 1500. */
const THOUSANDS = /^[1-9]\d{0,2}$/;
const GROUPING_POINT = /(?<![\d.,])([1-9]\d{0,2})\.(?=\d{3}(?!\d))/g;
const AMOUNT = /(?:^\.)?\d[\d.,]*/g;

/** The text with its amounts in Latin digits and without grouping marks. A comma that is left separates decimals. */
export function withoutGrouping(typed: unknown, hasDecimals = true): string {
  const written = toLatinDigits(visibleText(typed))
    .replaceAll("٬", "")
    .replaceAll("٫", ".")
    .replaceAll("،", ",")
    .replace(GROUPED_BY_POINTS, (amount) => amount.replaceAll(".", ""))
    .replace(COMMA_BEHIND_ZERO, "$1.")
    .replace(GROUPING_COMMA, "");
  return hasDecimals ? written : written.replace(GROUPING_POINT, "$1");
}

/**
 * The text that the field keeps after a change. A comma or point stays as typed while further digits may still make it
 * a grouping mark. Several numbers at once give the empty text, as joining them would make another amount.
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

/** The amount with a decimal point and without grouping marks. A text that isn't an amount stays as it is. */
export function plainAmount(typed: unknown): string {
  return withoutGrouping(typed).replace(",", ".");
}

/** Returns 0 if the text isn't an amount. */
export function readAmount(typed: unknown): number {
  return positiveNumber(plainAmount(typed));
}
