import { shortTime } from "../lib/dates";
import { bidiLtr } from "../lib/display";
import type { OpenOrder } from "../services/openOrders";

/** One line of Arabic text that tells the agent which order is meant. */
export function describeOrder({ summary, sentAt }: Pick<OpenOrder, "summary" | "sentAt">): string {
  const { what, price, forWhom } = summary;
  const parts = [
    what,
    forWhom && `للحساب ${bidiLtr(forWhom)}`,
    price && `بسعر ${price}`,
    `(${shortTime(sentAt)})`,
  ];
  return parts.filter(Boolean).join(" ");
}
