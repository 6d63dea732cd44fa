import { shortTime } from "../lib/dates";
import { rialsText } from "../lib/money";
import { waitAtMost } from "../lib/waitAtMost";
import { refreshOperationsForScope, type OperationRecord } from "../services/operations/ledger";
import { statusLabelFromKey } from "../services/operations/statusLabels";
import type { AccountScope } from "../services/session/accountScope";

/** No question to the agent waits longer for the operations log. */
export const LOG_WAIT_MS = 8000;

/** The log's newest page as the server has it now; empty when it cannot be read. */
export async function readNewestLog(scope: AccountScope): Promise<readonly OperationRecord[]> {
  const log = await waitAtMost(LOG_WAIT_MS, refreshOperationsForScope(scope));
  return log?.items ?? [];
}

/**
 * What the log holds newest for a number or player, in words; empty when that is nothing. The person judges whether it is
 * the order in question: the phone's clock may be wrong.
 */
export function newestAmong(operations: readonly OperationRecord[], target: string): string {
  const operation = operations.find(({ phone }) => phone === target);
  if (!operation) return "";
  const { title, amount, timestamp, status } = operation;
  const money = rialsText(amount, 2);
  return `آخر ما في سجل العمليات للرقم نفسه: ${title}، ${money}، ${shortTime(timestamp)}، ${statusLabelFromKey(status)}.`;
}
