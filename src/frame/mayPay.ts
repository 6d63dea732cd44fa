import { forgetPaidAttempt, openPaidAttempt } from "../services/paidAttempts";
import type { AccountScope } from "../services/session/accountScope";
import { captureOwner } from "../services/session/owner";
import { askInAlert } from "./askInAlert";
import { newestInLog, shortTime } from "./newestInLog";

type Choice = "finish" | "new" | "cancel";

/**
 * Ask this before an order goes out that the person has just entered (services/paidAttempts.ts has the whole pattern).
 * While the outcome of a like order is open, the person chooses between finishing that one, which is never paid twice,
 * and a new sale. `target` is the number or player that the log names for such an order, if it names one.
 * False: nothing may be sent.
 */
export async function mayPay(scope: AccountScope, order: unknown, target = ""): Promise<boolean> {
  const owner = captureOwner();
  // Without a storage that answers, the attempt itself refuses to go out.
  const open = await openPaidAttempt(scope, order).catch(() => null);
  if (!open) return true;

  const inLog = target ? await newestInLog(scope, target) : "";
  if (!owner.isCurrent()) return false;
  const choice = await askWhichIsMeant(open.at, inLog);
  if (choice === "cancel" || !owner.isCurrent()) return false;
  if (choice === "new") await forgetPaidAttempt(scope, order);
  return true;
}

function askWhichIsMeant(sentAt: number, inLog: string): Promise<Choice> {
  const lines = [
    `أُرسل طلب مماثل (${shortTime(sentAt)}) ولم تظهر نتيجته.`,
    inLog,
    "متابعته تكمله أو تعرض نتيجته ولا تخصم مرتين، أما العملية الجديدة فتُخصم من جديد.",
  ];
  return askInAlert("طلب سابق لم تتأكد نتيجته", lines.filter(Boolean).join("\n\n"), [
    { text: "إلغاء", style: "cancel", answer: "cancel" },
    { text: "عملية جديدة", style: "destructive", answer: "new" },
    { text: "متابعة السابق", answer: "finish" },
  ]);
}
