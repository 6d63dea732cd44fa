import { orderState, type OrderState } from "../../../services/orderState";
import type { ReplyEnvelope } from "../../../services/replies";
import { hasQuoteExpired, refusesOrder } from "../wallet/errors";
import { isFinalStatus } from "../wallet/statuses";

/** The result of a payment that the server has carried out or accepted. */
export interface PaidResult {
  uncertain?: boolean;
  operation?: { readonly id?: unknown; readonly status?: unknown };
}

export const paidResult = ({ paid }: ReplyEnvelope) => paid as PaidResult | undefined;

/** The order's state by this reply alone, regardless of earlier attempts. */
export function replyState(reply: ReplyEnvelope): OrderState {
  const result = paidResult(reply);
  if (result) return result.uncertain && !isFinalStatus(result.operation?.status) ? "pending" : "done";
  return refusesOrder(reply) ? "refused" : orderState(reply);
}

/**
 * If a resumed order is refused, its first attempt may still have succeeded, so the order stays open. Only an expired
 * price closes it, as the server then can't carry out either attempt.
 */
export function paymentState(reply: ReplyEnvelope, isResumed: boolean): OrderState {
  const state = replyState(reply);
  return state === "refused" && isResumed && !hasQuoteExpired(reply) ? "open" : state;
}
