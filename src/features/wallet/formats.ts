import { formatDateTime, yemenDay } from "../../lib/dates";
import { unitOf, withUnit } from "../../lib/money";
import { formatNumber } from "../../lib/numbers";
import { text } from "../../lib/text";
import { firstPresent } from "../../lib/values";

export { formatDateTime };

/** An amount without its currency; the value may be a text with grouped digits. */
export function formatMoney(value?: unknown): string {
  return formatNumber(text(value).replaceAll(",", ""), 3);
}

export const toDateOnly = yemenDay;

interface Amounts {
  kind?: unknown;
  amount?: unknown;
  amount_yer?: unknown;
  asset_code?: unknown;
  asset_units?: unknown;
}

const inMusicPoints = (operation: Amounts) => operation.asset_code === "MPT";

/** The amount that an operation moved, in rials or in music points. */
function movedAmount(operation: Amounts): string {
  const { amount_yer, amount, asset_units } = operation;
  return formatMoney(inMusicPoints(operation) ? asset_units : firstPresent(amount_yer, amount));
}

/** The same with its unit. */
export function movedMoney(operation: Amounts, sign = ""): string {
  return withUnit(sign + movedAmount(operation), unitOf(operation.asset_code));
}

/** "-" takes from the balance, "+" adds to it. */
export function amountSign(kind: unknown): string {
  const effect = text(kind).toLowerCase();
  if (effect === "debit") return "-";
  return effect === "credit" || effect === "refund" ? "+" : "";
}

/** The signed amount of a report row. Rials have no unit. */
export function signedAmount(row: Amounts): string {
  const sign = amountSign(row.kind);
  return inMusicPoints(row) ? movedMoney(row, sign) : sign + movedAmount(row);
}
