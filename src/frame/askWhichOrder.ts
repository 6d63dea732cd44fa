import { shortTime } from "../lib/dates";
import type { OpenAttempt } from "../services/paidAttempts";
import type { AccountScope } from "../services/session/accountScope";
import { askInAlert } from "./askInAlert";
import { newestInLog } from "./newestInLog";

type OrderChoice = "open" | "new" | "cancel";

/**
 * The person entered an order while the outcome of a like one is open: finishing that one never pays twice, a new one is
 * a second sale. `target` is the number or player that the log names for such an order, if it names one.
 */
export async function askWhichOrder(
  scope: AccountScope,
  open: OpenAttempt,
  target = "",
): Promise<OrderChoice> {
  const price = open.price && ` بسعر ${open.price}`;
  const lines = [
    `أُرسل طلب مماثل${price} (${shortTime(open.at)}) ولم تظهر نتيجته.`,
    target && (await newestInLog(scope, target)),
    "«متابعة السابق» تعرض نتيجته إن كان قد نُفذ، وتنفذه الآن إن لم يصل، و«عملية جديدة» تُخصم من جديد. وإن نفّذه زميل من هاتف آخر فاضغط «إلغاء».",
  ];
  return askInAlert("طلب سابق لم تتأكد نتيجته", lines.filter(Boolean).join("\n\n"), [
    { text: "إلغاء", style: "cancel", answer: "cancel" },
    { text: "عملية جديدة", style: "destructive", answer: "new" },
    { text: "متابعة السابق", answer: "open" },
  ]);
}
