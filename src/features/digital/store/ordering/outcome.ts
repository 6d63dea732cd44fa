import { asRecord } from "../../../../lib/values";
import { httpStatusOf, isUncertain, type ReplyEnvelope } from "../../../../services/replies";
import { refusesOrder } from "./messages";

/** "rejected" leaves the wallet as it was; "pending" and "uncertain" may have been paid. */
export type PayOutcome = "done" | "refunded" | "pending" | "rejected" | "uncertain";

const isRefunded = ({ refunded, order }: ReplyEnvelope) =>
  refunded === true || asRecord(order).status === "refunded";

/** Such a reply speaks about the order, whatever its status. */
export const isAboutOrder = (reply: ReplyEnvelope): boolean =>
  reply.success === true || isRefunded(reply) || refusesOrder(reply);

/** What the answer to a paid attempt says of it. */
export function payOutcome(reply: ReplyEnvelope): PayOutcome {
  if (reply.success === true) return "done";
  if (isRefunded(reply)) return "refunded";
  if (reply.pending || Number(reply.RC) === 2) return "pending";
  const status = httpStatusOf(reply);
  return status >= 400 && status < 500 && !isUncertain(reply) ? "rejected" : "uncertain";
}
