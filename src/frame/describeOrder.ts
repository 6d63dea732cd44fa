import { shortTime } from "../lib/dates";
import { bidiName, groupedPhone, unbroken } from "../lib/display";
import type { OpenOrder, OrderSummary } from "../services/openOrders";
import { detectNetworkFromPhone } from "../services/telecom/operators";

/** One line of Arabic text that tells the agent which order is meant. */
export const describeOrder = ({ summary, sentAt }: Pick<OpenOrder, "summary" | "sentAt">): string =>
  `${describeSummary(summary)} (${shortTime(sentAt)})`;

/** Groups a customer's number as its field does. Only here: the stored `forWhom` is compared with the next order's. */
const recipientText = (forWhom: string): string =>
  /^\d{9}$/.test(forWhom) && detectNetworkFromPhone(forWhom) ? unbroken(groupedPhone(forWhom)) : forWhom;

export function describeSummary({ what, price, forWhom }: OrderSummary): string {
  const parts = [what, forWhom && `إلى ${bidiName(recipientText(forWhom))}`, price && `مقابل ${price}`];
  return parts.filter(Boolean).join(" ");
}
