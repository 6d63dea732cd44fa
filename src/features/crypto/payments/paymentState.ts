/*
 * Sorts the reply to a paid order: a result decides first, then a refusal code, and the shared
 * `orderState` judges the rest.
 */
import { orderState, type OrderState } from "../../../services/orderState";
import type { ReplyEnvelope } from "../../../services/replies";
import { refusesOrder } from "../wallet/errors";
import { isFinalStatus } from "../wallet/statuses";

/** The result of a payment that the server has carried out or accepted. */
export interface PaidResult {
  uncertain?: boolean;
  operation?: { readonly id?: unknown; readonly status?: unknown };
}

export const paidResult = ({ paid }: ReplyEnvelope) => paid as PaidResult | undefined;

export function paymentState(reply: ReplyEnvelope): OrderState {
  const result = paidResult(reply);
  // An uncertain result counts as done once its operation has a final status, even a failed one.
  if (result) return result.uncertain && !isFinalStatus(result.operation?.status) ? "pending" : "done";
  return refusesOrder(reply) ? "refused" : orderState(reply);
}
