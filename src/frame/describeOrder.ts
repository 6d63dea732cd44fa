import { shortTime } from "../lib/dates";
import { bidiName } from "../lib/display";
import type { OpenOrder, OrderSummary } from "../services/openOrders";

/** One line of Arabic text that tells the agent which order is meant. */
export const describeOrder = ({ summary, sentAt }: Pick<OpenOrder, "summary" | "sentAt">): string =>
  `${describeSummary(summary)} (${shortTime(sentAt)})`;

export function describeSummary({ what, price, forWhom }: OrderSummary): string {
  const parts = [what, forWhom && `إلى ${bidiName(forWhom)}`, price && `مقابل ${price}`];
  return parts.filter(Boolean).join(" ");
}
