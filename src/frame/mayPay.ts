import { twoDigits } from "../lib/dates";
import { showAlert } from "../platform/alert";
import { forgetPaidAttempt, openPaidAttempt } from "../services/paidAttempts";
import type { AccountScope } from "../services/session/accountScope";
import { captureOwner } from "../services/session/owner";

type Choice = "finish" | "new" | "cancel";

/**
 * Ask this before an order goes out that the person has just entered (services/paidAttempts.ts has the whole pattern).
 * While the outcome of a like order is open, the person chooses between finishing that one, which is never paid twice,
 * and a new sale. False: nothing may be sent.
 */
export async function mayPay(scope: AccountScope, order: unknown): Promise<boolean> {
  const owner = captureOwner();
  // Without a storage that answers, the attempt itself refuses to go out.
  const open = await openPaidAttempt(scope, order).catch(() => null);
  if (!open) return true;

  const choice = await askWhichIsMeant(new Date(open.at));
  if (choice === "cancel" || !owner.isCurrent()) return false;
  if (choice === "new") await forgetPaidAttempt(scope, order);
  return true;
}

function askWhichIsMeant(sentAt: Date): Promise<Choice> {
  const time = `${twoDigits(sentAt.getHours())}:${twoDigits(sentAt.getMinutes())}`;
  return new Promise((resolve) => {
    showAlert(
      "طلب سابق لم تتأكد نتيجته",
      `أُرسل طلب مماثل الساعة ${time} ولم تظهر نتيجته. متابعته تكمله أو تعرض نتيجته ولا تخصم مرتين، أما العملية الجديدة فتُخصم من جديد.`,
      [
        { text: "إلغاء", style: "cancel", onPress: () => resolve("cancel") },
        { text: "عملية جديدة", style: "destructive", onPress: () => resolve("new") },
        { text: "متابعة السابق", onPress: () => resolve("finish") },
      ],
    );
  });
}
