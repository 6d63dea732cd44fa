import { formatDateTime } from "../lib/dates";
import { bidiLtr } from "../lib/display";
import { formatNumber } from "../lib/numbers";
import { waitAtMost } from "../lib/waitAtMost";
import { showAlert } from "../platform/alert";
import { refreshOperationsForScope } from "../services/operations/ledger";
import { statusLabelFromKey } from "../services/operations/statusLabels";
import { forgetPaidAttempt, openPaidAttempt } from "../services/paidAttempts";
import type { AccountScope } from "../services/session/accountScope";
import { captureOwner } from "../services/session/owner";

type Choice = "finish" | "new" | "cancel";

/** The question does not wait longer for the log. */
const LOG_WAIT_MS = 8000;

/**
 * Ask this before an order goes out that the person has just entered (services/paidAttempts.ts has the whole pattern).
 * While the outcome of a like order is open, the person chooses between finishing that one, which is never paid twice,
 * and a new sale. `target` is the number or player that the log names for such an order. False: nothing may be sent.
 */
export async function mayPay(scope: AccountScope, order: unknown, target: string): Promise<boolean> {
  const owner = captureOwner();
  // Without a storage that answers, the attempt itself refuses to go out.
  const open = await openPaidAttempt(scope, order).catch(() => null);
  if (!open) return true;

  const inLog = await newestInLog(scope, target);
  if (!owner.isCurrent()) return false;
  const choice = await askWhichIsMeant(open.at, inLog);
  if (choice === "cancel" || !owner.isCurrent()) return false;
  if (choice === "new") await forgetPaidAttempt(scope, order);
  return true;
}

/**
 * In words; empty when there is nothing or the log cannot be read now. The person judges whether it is the open order:
 * the phone's clock may be wrong, and the log is refreshed behind the scenes, so nobody need have seen it there.
 */
async function newestInLog(scope: AccountScope, target: string): Promise<string> {
  const log = await waitAtMost(LOG_WAIT_MS, refreshOperationsForScope(scope));
  const operation = log?.items.find(({ phone }) => phone === target);
  if (!operation) return "";
  const { title, amount, timestamp, status } = operation;
  const money = `${bidiLtr(formatNumber(amount, 2))} ر.ي`;
  return `آخر ما في سجل العمليات للرقم نفسه: ${title}، ${money}، ${shortTime(timestamp)}، ${statusLabelFromKey(status)}.`;
}

const shortTime = (moment: number) => bidiLtr(formatDateTime(moment, true));

function askWhichIsMeant(sentAt: number, inLog: string): Promise<Choice> {
  const lines = [
    `أُرسل طلب مماثل (${shortTime(sentAt)}) ولم تظهر نتيجته.`,
    inLog,
    "متابعته تكمله أو تعرض نتيجته ولا تخصم مرتين، أما العملية الجديدة فتُخصم من جديد.",
  ];
  return new Promise((resolve) => {
    showAlert("طلب سابق لم تتأكد نتيجته", lines.filter(Boolean).join("\n\n"), [
      { text: "إلغاء", style: "cancel", onPress: () => resolve("cancel") },
      { text: "عملية جديدة", style: "destructive", onPress: () => resolve("new") },
      { text: "متابعة السابق", onPress: () => resolve("finish") },
    ]);
  });
}
