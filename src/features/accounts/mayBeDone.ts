import { isDone, isRequestRefused, isUncertain, type ReplyEnvelope } from "../../services/replies";

/** True if the server may have changed the account although the reply isn't a success. */
export function mayBeDone(reply: ReplyEnvelope): boolean {
  return !isDone(reply) && !reply.retryable && (isUncertain(reply) || isRequestRefused(reply));
}
