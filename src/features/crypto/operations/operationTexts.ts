/*
 * Provides the title, icon and distinguishing line that the operation lists share. Whatever isn't
 * a deposit is presented as a send.
 */
import { serverTime, shortTime } from "../../../lib/dates";
import { bidiLtr } from "../../../lib/display";
import { text } from "../../../lib/text";
import type { SVIconName } from "../../../ui";
import type { CryptoOperation } from "../wallet/records";

export const isDeposit = ({ direction }: CryptoOperation) => direction === "deposit";

export const operationTitle = (operation: CryptoOperation) =>
  isDeposit(operation) ? "إيداع دولار" : "إرسال عملة رقمية";

export const operationIcon = (operation: CryptoOperation): SVIconName =>
  isDeposit(operation) ? "arrow-down" : "arrow-up";

const ENDS = 6;

/** Distinguishes orders of the same amount: when each was placed, and the address of a send. */
export function operationMark({
  created_at,
  address,
}: Pick<CryptoOperation, "created_at" | "address">): string {
  const time = serverTime(created_at);
  const recipient = text(address);
  // The shortened form has 6 + 1 + 6 = 13 characters, so an address of 13 is shown whole and one
  // of 14 is cut. Without a time or an address, the separator is left out too.
  const isLong = recipient.length > 2 * ENDS + 1;
  const shown = isLong ? `${recipient.slice(0, ENDS)}…${recipient.slice(-ENDS)}` : recipient;
  return [time && shortTime(time), shown && bidiLtr(shown)].filter(Boolean).join(" · ");
}
