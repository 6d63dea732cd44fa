import { isDone, isRequestRefused, isUncertain, type ReplyEnvelope } from "../../services/replies";

/** Whether the server may have changed the account although the reply does not say so. */
export function mayBeDone(reply: ReplyEnvelope): boolean {
  return !isDone(reply) && !reply.retryable && (isUncertain(reply) || isRequestRefused(reply));
}
