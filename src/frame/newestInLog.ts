import { shortTime } from "../lib/dates";
import { rialsText } from "../lib/money";
import { waitAtMost } from "../lib/waitAtMost";
import { refreshOperationsForScope, type OperationRecord } from "../services/operations/ledger";
import { resultLabel } from "../services/operations/statusLabels";
import type { AccountScope } from "../services/session/accountScope";

/** The longest time that a question to the agent waits for the operations log. */
export const LOG_WAIT_MS = 8000;

/** The newest page of the log on the server; empty if it can't be read. */
export async function readNewestLog(scope: AccountScope): Promise<readonly OperationRecord[]> {
  const log = await waitAtMost(LOG_WAIT_MS, refreshOperationsForScope(scope));
  return log?.items ?? [];
}

/**
 * A sentence about the latest operation for a number or player; empty if there is none. The agent judges whether it is
 * the order in question, as the phone's clock may be wrong.
 */
export function newestAmong(operations: readonly OperationRecord[], target: string): string {
  const operation = operations.find(({ phone }) => phone === target);
  if (!operation) return "";
  const { title, amount, timestamp } = operation;
  const money = rialsText(amount, 2);
  // The result comes first, as large letters push the end of the text out of sight.
  return `آخر ما في سجل العمليات للرقم نفسه: ${resultLabel(operation)}، ${title}، ${money}، ${shortTime(timestamp)}.`;
}
