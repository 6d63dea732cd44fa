import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";

export { formatMoney, roundMoney } from "../../../lib/money";

/** Reads an amount from the server, also with a unit or grouped digits. Never negative; 0 if there is none. */
export function parseMoney(value: unknown): number {
  return toNumber(
    text(value)
      .replaceAll("٫", ".")
      .replace(/[^0-9.]|\.(?!\d)/g, ""),
  );
}
