import { text } from "../lib/text";
import { asRecord, firstNonEmpty } from "../lib/values";
import { pickOperationReference } from "./operations/references";
import { isDone, leavesOutcomeOpen, replyData, type ReplyEnvelope } from "./replies";

/**
 * What a reply says about a paid order. "pending": the server has accepted the order, and its result comes later. "open":
 * the reply says nothing about the order, which may have been carried out.
 */
export type OrderState = "done" | "refused" | "pending" | "open";

const PENDING_WORDS = [
  "pending",
  "processing",
  "executing",
  "reserved",
  "queued",
  "submitted",
  "accepted",
  "in_progress",
  "running",
  "review",
  "needs_owner_review",
  "unknown",
];
const FAILED_WORDS = [
  "failed",
  "failure",
  "error",
  "rejected",
  "refused",
  "cancelled",
  "canceled",
  "refunded",
];
const DONE_WORDS = ["success", "successful", "succeeded", "completed", "done"];

/** With these codes the server refuses the order itself, whatever the reply's status. */
const ORDER_REFUSALS = ["INSUFFICIENT_BALANCE"];

/** Reads every shape that the server uses, so that nothing else needs to combine a reply's flags. */
export function orderState(reply: ReplyEnvelope): OrderState {
  const state = stateWord(reply);
  if (saysUndone(reply) && !isDone(reply)) return "refused";
  if (saysPending(reply) || PENDING_WORDS.includes(state)) return "pending";
  if (isDone(reply)) return "done";
  if (ORDER_REFUSALS.includes(text(reply.code).toUpperCase())) return "refused";
  if (leavesOutcomeOpen(reply)) return "open";
  return reply.undecided ? undecidedState(reply) : "refused";
}

/** The order was refunded or never carried out. This also holds for a reply to a repeated request. */
export const saysUndone = (reply: ReplyEnvelope): boolean =>
  reply.refunded === true || reply.notSubmitted === true || stateWord(reply) === "refunded";

function saysPending({ pending, settlementPending, uncertain, RC, rc }: ReplyEnvelope): boolean {
  return pending === true || settlementPending === true || uncertain === true || Number(RC ?? rc) === 2;
}

/** The server's own word in lower case; `status` can also hold the number of an HTTP status. */
export function stateWord({ operationState, status, state }: ReplyEnvelope): string {
  const word = [operationState, status, state].map(text).find((value) => /\D/.test(value));
  return (word ?? "").toLowerCase();
}

/** The reply says neither done nor failed. An order that it names was accepted. */
const undecidedState = (reply: ReplyEnvelope): OrderState =>
  outcomeInWords(reply) ?? (namesOrder(reply) ? "pending" : "open");

/** The outcome that the reply reports without a result code. */
export function outcomeInWords(reply: ReplyEnvelope): "done" | "refused" | null {
  const state = stateWord(reply);
  if (saysUndone(reply) || FAILED_WORDS.includes(state)) return "refused";
  return DONE_WORDS.includes(state) ? "done" : null;
}

function namesOrder(reply: ReplyEnvelope): boolean {
  const { orderId, order_id, order } = { ...reply, ...replyData(reply) };
  return (
    text(firstNonEmpty(orderId, order_id, asRecord(order).id)) !== "" || pickOperationReference(reply) !== ""
  );
}
