import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";

export { formatMoney, roundMoney } from "../../../lib/money";

/** The amount in a server's text or number, whatever stands around its digits; never negative, 0 when there is none. */
export function parseMoney(value: unknown): number {
  return toNumber(
    text(value)
      .replaceAll("٫", ".")
      .replace(/[^0-9.]|\.(?!\d)/g, ""),
  );
}
