/*
 * Puts two questions to the agent around sending an order. Neither function sends anything itself;
 * only the first can lead on, through its callback.
 */
import { showAlert } from "../../../../platform/alert";
import { sanitizeUserMessage } from "../messages";
import { formatMoney } from "../money";
import type { TelecomOrderReply } from "../reply";

/** A like order went through a short while ago. */
export function askWhetherMeant({ message, RD }: TelecomOrderReply, onMeant: () => void): void {
  // An empty message falls through to RD; the Arabic text is the fallback handed to the sanitizer.
  const question = sanitizeUserMessage(
    message || RD,
    "توجد عملية ناجحة حديثة لهذا الرقم. هل تريد تنفيذ عملية جديدة؟",
  );
  // Cancelling has no handler, so onMeant runs only from the second button.
  showAlert("تنبيه تكرار", question, [
    { text: "إلغاء", style: "cancel" },
    { text: "تنفيذ جديد", style: "destructive", onPress: onMeant },
  ]);
}

/** The order waits for another press. */
export function askToReviewPrice(amount: number): void {
  showAlert("تم تحديث المبلغ", `المبلغ الحالي هو ${formatMoney(amount)} ر.ي. راجعه ثم اضغط تنفيذ مرة أخرى.`);
}
