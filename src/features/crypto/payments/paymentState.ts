import { orderState, type OrderState } from "../../../services/orderState";
import type { ReplyEnvelope } from "../../../services/replies";
import { hasQuoteExpired, refusesOrder } from "../wallet/errors";
import { isFinalStatus } from "../wallet/statuses";

/** The result of a payment that the server has carried out or accepted. */
export interface PaidResult {
  uncertain?: boolean;
  operation?: { readonly status?: unknown };
}

export const paidResult = ({ paid }: ReplyEnvelope) => paid as PaidResult | undefined;

/** What one reply says, without regard to earlier attempts. */
export function replyState(reply: ReplyEnvelope): OrderState {
  const result = paidResult(reply);
  if (result) return result.uncertain && !isFinalStatus(result.operation?.status) ? "pending" : "done";
  return refusesOrder(reply) ? "refused" : orderState(reply);
}

/**
 * The refusal of a resumed order says nothing about its first attempt, unless the price has ended: then neither of them can
 * be carried out any more.
 */
export function paymentState(reply: ReplyEnvelope, isResumed: boolean): OrderState {
  const state = replyState(reply);
  return state === "refused" && isResumed && !hasQuoteExpired(reply) ? "open" : state;
}
