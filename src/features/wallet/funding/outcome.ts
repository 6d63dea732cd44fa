/*
 * Turns the last known reply about a payment into the title, detail, icon and colour shown to the
 * user. The conditions run from settled results to open ones and the first match wins, so a
 * credited or refused payment keeps its text even while a confirmation is running or after its
 * page was closed.
 */
import { publicOperationReference } from "../../../services/operations/references";
import type { SVColorRole, SVIconName } from "../../../ui";
import { isCredited, isRefused } from "./paymentRules";
import type { FundingPayment } from "./serverRecords";

export interface FundingOutcome {
  title: string;
  detail: string;
  icon: SVIconName;
  tone: SVColorRole;
}

const outcome = (title: string, detail: string, icon: SVIconName, tone: SVColorRole): FundingOutcome => ({
  title,
  detail,
  icon,
  tone,
});

/** `confirming` while the checks after the checkout's return are running for this payment. */
export function fundingOutcome(payment: FundingPayment | null, confirming = false): FundingOutcome {
  if (payment?.mode === "test") return outcome("العملية غير متاحة", "", "alert-circle-outline", "warning");
  if (payment && isCredited(payment)) {
    return outcome("تم شحن رصيدك", "أُضيف المبلغ إلى محفظتك", "checkmark-circle", "success");
  }
  if (payment && isRefused(payment)) {
    // Every refusal other than "failed" is shown as cancelled.
    const [title, tone] =
      payment.state === "failed"
        ? (["لم يكتمل الدفع", "danger"] as const)
        : (["أُلغي الدفع", "warning"] as const);
    return outcome(title, "لم يُضف مبلغ إلى المحفظة", "close-circle-outline", tone);
  }
  if (confirming) {
    return outcome("جارٍ تأكيد الدفع", "نتحقق من وصول المبلغ إلى محفظتك", "time-outline", "primary");
  }
  // Paused tracking hides a closed page or a review, because the user now has to check the state
  // himself.
  if (payment?.trackingPaused) {
    return outcome("الدفع غير مؤكد", "تحقق من الحالة إذا خُصم المبلغ", "time-outline", "textMuted");
  }
  if (payment?.checkoutClosed) {
    const detail = "إغلاق صفحة الدفع لا يعني تأكيد الشحن أو إلغاءه";
    return outcome("بانتظار تأكيد الدفع", detail, "time-outline", "textMuted");
  }
  // A payment in review whose checkout was closed doesn't get here; it is shown as waiting.
  if (payment?.state === "review") {
    const detail = "طلبك محفوظ حتى تأكيد النتيجة";
    return outcome("الدفع قيد المراجعة", detail, "shield-checkmark-outline", "warning");
  }
  // Also covers null, as after a request whose reply was lost.
  return outcome("بانتظار تأكيد الدفع", "طلبك محفوظ ويمكنك العودة لاحقًا", "time-outline", "primary");
}

/** The top-up's reference in the operations log; empty until it is credited. */
export function fundingReference(payment: FundingPayment): string {
  return payment.mode !== "test" && isCredited(payment) ? publicOperationReference(payment) : "";
}
