import { formatDateTime } from "../lib/dates";
import { bidiLtr, unbroken } from "../lib/display";
import { formatNumber } from "../lib/numbers";
import { waitAtMost } from "../lib/waitAtMost";
import { refreshOperationsForScope } from "../services/operations/ledger";
import { statusLabelFromKey } from "../services/operations/statusLabels";
import type { AccountScope } from "../services/session/accountScope";

/** No question to the person waits longer for the log. */
const LOG_WAIT_MS = 8000;

/**
 * What the log holds newest for a number or player, in words; empty when that is nothing or the log cannot be read now.
 * The person judges whether it is the order in question: the phone's clock may be wrong.
 */
export async function newestInLog(scope: AccountScope, target: string): Promise<string> {
  const log = await waitAtMost(LOG_WAIT_MS, refreshOperationsForScope(scope));
  const operation = log?.items.find(({ phone }) => phone === target);
  if (!operation) return "";
  const { title, amount, timestamp, status } = operation;
  const money = `${bidiLtr(formatNumber(amount, 2))} ر.ي`;
  return `آخر ما في سجل العمليات للرقم نفسه: ${title}، ${money}، ${shortTime(timestamp)}، ${statusLabelFromKey(status)}.`;
}

export const shortTime = (moment: number) => bidiLtr(unbroken(formatDateTime(moment, true)));
