import { asRecord, ownValue } from "../../../../lib/values";
import { text } from "../../../../lib/text";
import { orderState, type OrderState } from "../../../../services/orderState";
import { httpStatusOf, type ReplyEnvelope } from "../../../../services/replies";
import { refusesOrder } from "./messages";

const STATE_BY_STATUS: Readonly<Record<string, OrderState>> = {
  completed: "done",
  processing: "pending",
};

const orderStatus = ({ order }: ReplyEnvelope): string => text(asRecord(order).status);

export const isRefunded = (reply: ReplyEnvelope): boolean =>
  reply.refunded === true || orderStatus(reply) === "refunded";

/** The order's state by the reply to its payment. An unknown refusal leaves it open, unless the HTTP status is 4xx. */
export function storeOrderState(reply: ReplyEnvelope): OrderState {
  if (isRefunded(reply)) return "refused";
  // An order that is still being processed counts as done, too, as the list of orders shows its status.
  if (reply.success === true) return "done";
  const named = ownValue(STATE_BY_STATUS, orderStatus(reply));
  if (named) return named;
  if (refusesOrder(reply)) return "refused";
  const status = httpStatusOf(reply);
  return orderState(status >= 400 && status < 500 ? reply : { ...reply, undecided: true });
}
