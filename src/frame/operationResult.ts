import { waitAtMost } from "../lib/waitAtMost";
import { findOperationByReference, type OperationRecord } from "../services/operations/ledger";
import { pickOperationReference } from "../services/operations/references";
import type { ReplyEnvelope } from "../services/replies";
import type { AccountScope } from "../services/session/accountScope";
import { LOG_WAIT_MS } from "./newestInLog";

const NOT_DONE = "لم تُنفَّذ العملية.";
const REFUNDED = "لم تُنفَّذ العملية، وأُعيد المبلغ إلى رصيدك.";

/** How the operation with this reference has ended, as the log says; null if it hasn't, or if the log doesn't say. */
export async function findResult(
  scope: AccountScope,
  reference: string,
): Promise<OperationRecord["status"] | null> {
  if (!reference) return null;
  const entry = await waitAtMost(LOG_WAIT_MS, findOperationByReference(scope, reference));
  if (!entry || ["pending", "review"].includes(entry.status)) return null;
  // A refund can be all that is listed under the reference. It has a status of its own.
  return entry.kind === "refund" ? "refunded" : entry.status;
}

/**
 * The reply to an accepted order as it would be now, after its operation has ended; null if it hasn't. What the first reply
 * says about the order itself stays, such as its reference and its price.
 */
export async function replyFromLog(
  scope: AccountScope,
  accepted: ReplyEnvelope,
): Promise<ReplyEnvelope | null> {
  const status = await findResult(scope, pickOperationReference(accepted));
  if (!status) return null;
  const { pending, settlementPending, uncertain, undecided, operationState, state, ...others } = accepted;
  const { RD, message, userMessage, httpStatus, retryable, ...facts } = others;
  const isDone = status === "success";
  const refusal = status === "refunded" ? REFUNDED : NOT_DONE;
  const error = isDone ? undefined : refusal;
  return { ...facts, error, status, success: isDone, RC: isDone ? 1 : 0 };
}
