import { firstText } from "../../../lib/text";
import { orderState } from "../../../services/orderState";
import { hasFailed, replyData, type ReplyEnvelope } from "../../../services/replies";

/** Before the reason of a refusal is shown, the order is checked for at most this time. */
export const REFUSAL_CHECK_MS = 8_000;

/** The reply says how the order is doing. Otherwise it refuses the request, or says nothing. */
export function describesOrder(reply: ReplyEnvelope): boolean {
  const state = orderState(reply);
  return state === "done" || state === "pending" || (reply.undecided === true && namesOrder(reply));
}

/** Without its order's id, `{ status: "failed" }` can mean that only the request failed. */
function namesOrder(reply: ReplyEnvelope): boolean {
  const { orderId, order_id, taskId, task_id } = { ...reply, ...replyData(reply) };
  return firstText(orderId, order_id, taskId, task_id) !== "";
}

/** The request pipeline adds `success: false` to a reply that says neither done nor failed. That isn't a refusal. */
export const isRefusal = (reply: ReplyEnvelope): boolean => hasFailed(reply) && reply.undecided !== true;
