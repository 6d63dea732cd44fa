import { shortTime } from "../lib/dates";
import { bidiLtr } from "../lib/display";
import type { OpenAttempt } from "../services/paidAttempts";
import type { AccountScope } from "../services/session/accountScope";
import { askInAlert } from "./askInAlert";
import { newestInLog } from "./newestInLog";

type OrderChoice = "open" | "new" | "cancel";

/**
 * The person entered an order while the outcome of like ones is open, the latest first: finishing that one never pays
 * twice, a new one is a further sale. `target` is the number or player that the log names for such an order, if it names
 * one.
 */
export async function askWhichOrder(
  scope: AccountScope,
  open: readonly OpenAttempt[],
  target = "",
): Promise<OrderChoice> {
  const isOne = open.length === 1;
  const sentTo = open[0]?.target || target;
  const describe = (attempt: OpenAttempt) => describeAttempt(attempt, target);
  const lines = [
    isOne
      ? `أُرسل طلب مماثل ${open.map(describe).join("")} ولم تظهر نتيجته.`
      : ["لم تظهر نتيجة أكثر من طلب مماثل:", ...open.map(describe)].join("\n"),
    sentTo && (await newestInLog(scope, sentTo)),
    `«متابعة السابق» ${isOne ? "" : "تبدأ بالأحدث: "}تعرض نتيجته إن كان قد نُفذ، وتنفذه الآن إن لم يصل، و«عملية جديدة» تُخصم من جديد. وإن نفّذه زميل من هاتف آخر فاضغط «إلغاء».`,
  ];
  return askInAlert("طلب سابق لم تتأكد نتيجته", lines.filter(Boolean).join("\n\n"), [
    { text: "إلغاء", style: "cancel", answer: "cancel" },
    { text: "عملية جديدة", style: "destructive", answer: "new" },
    { text: "متابعة السابق", answer: "open" },
  ]);
}

/** Like orders may be for accounts that are written in different ways, or are different after all. */
function describeAttempt({ target, price, at }: OpenAttempt, present: string): string {
  const whose = target && target !== present && `للحساب ${bidiLtr(target)}`;
  return [whose, price && `بسعر ${price}`, `(${shortTime(at)})`].filter(Boolean).join(" ");
}
