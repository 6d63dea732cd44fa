import { firstText } from "../../../lib/text";
import { orderState, stateWord } from "../../../services/orderState";
import { hasFailed, replyData, type ReplyEnvelope } from "../../../services/replies";

/** Before the reason of a refusal is shown, the order is checked for at most this time. */
export const REFUSAL_CHECK_MS = 8_000;

/** What these studios' servers say about an order that exists, besides the words that `orderState` knows. */
const STUDIO_WORDS = ["created", "started", "queueing", "ready", "committed", "refunded"];

/**
 * The reply says how the order is doing. Otherwise it refuses the request, or says nothing: `success` alone only means that
 * the request was answered.
 */
export function describesOrder(reply: ReplyEnvelope, hasResult: boolean): boolean {
  const word = stateWord({ ...reply, ...replyData(reply) });
  if (word.includes("not_found")) return false;
  const state = orderState(reply);
  const isAnswered = state === "done" || reply.undecided === true;
  return state === "pending" || (isAnswered && (hasResult || namesOrder(reply) || isPlacedBy(word)));
}

const isPlacedBy = (word: string): boolean =>
  STUDIO_WORDS.includes(word) || ["done", "pending"].includes(orderState({ undecided: true, status: word }));

/** Without its order's id, `{ status: "failed" }` can mean that only the request failed. */
function namesOrder(reply: ReplyEnvelope): boolean {
  const { orderId, order_id, taskId, task_id } = { ...reply, ...replyData(reply) };
  return firstText(orderId, order_id, taskId, task_id) !== "";
}

/** The request pipeline adds `success: false` to a reply that says neither done nor failed. That isn't a refusal. */
export const isRefusal = (reply: ReplyEnvelope): boolean => hasFailed(reply) && reply.undecided !== true;
