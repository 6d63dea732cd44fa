import { pickOperationReference } from "../../../services/operations/references";
import { refusalReason, replyText } from "../../../services/replies";
import { getResponseMessage, isExplicitFailureMessage, sanitizeUserMessage } from "./messages";
import type { OrderOutcome, TelecomOrder } from "./outcome";
import { withNotes } from "./outcomeNotes";
import { paidAmount, type TelecomOrderReply } from "./reply";

/** An order's outcome, as its card shows it. */
export interface TelecomExecutionResult {
  type: "success" | "pending" | "failed" | "blocked";
  title: string;
  message: string;
  operationRef?: string;
  /** What the wallet paid; 0 or none shows no amount. */
  amount?: number;
  /** Offers to send the order again. */
  canRetry: boolean;
  /** Trying again resumes this one, whatever the form says. */
  openOrder?: TelecomOrder;
  /** Closing the card also closes the sheet. */
  closeAfterDismiss: boolean;
}

const STAYS_OPEN = { canRetry: false, closeAfterDismiss: false };

export const BLOCKED_RESULT: TelecomExecutionResult = {
  ...STAYS_OPEN,
  type: "blocked",
  title: "التنفيذ متوقف",
  message:
    "خدمة الاتصالات موقوفة مؤقتًا من إعدادات التطبيق.\nلتشغيلها احذف رقم الهاتف من خانته، وافتح «الباقات»، ثم اضغط مطولًا على الأيقونة فوق «أدخل رقم الهاتف».",
};

const LOOK_FIRST = "تحقق من سجل العمليات قبل إعادة التنفيذ.";

/** No complete reply came. The order may have been carried out, so this never counts as a failure. */
export function uncertainResult(outcome: OrderOutcome): TelecomExecutionResult {
  const { reply, order } = outcome;
  // A text without a result code decides nothing, but may say why nothing was carried out.
  const reason = refusalReason(reply) || (reply.undecided ? replyText(reply, "") : "");
  const advice = reason
    ? `${sanitizeUserMessage(reason)}\n${LOOK_FIRST}`
    : `لم يصل رد مكتمل من الخادم. ${LOOK_FIRST}`;
  return {
    type: "pending",
    title: reason ? "لم تتأكد النتيجة" : "تعذر الاتصال",
    // The text for a time-out sends the agent to the operations log itself.
    message: withNotes(reply.timeout ? getResponseMessage(reply) : advice, outcome),
    canRetry: !reply.timeout,
    openOrder: order,
    closeAfterDismiss: false,
  };
}

/** The order was carried out, or the server has accepted it. */
export function acceptedResult(outcome: OrderOutcome): TelecomExecutionResult {
  const { kind, reply } = outcome;
  const [title, fallback] =
    kind === "pending"
      ? ["العملية قيد التحقق", "تم تسجيل العملية وهي قيد التحقق. لا تعِد إرسالها."]
      : ["تم التنفيذ", "تم تنفيذ العملية بنجاح."];
  return {
    type: kind === "pending" ? "pending" : "success",
    title,
    message: withNotes(sanitizeUserMessage(reply.RD || reply.message, fallback), outcome),
    operationRef: pickOperationReference(reply),
    amount: paidAmount(outcome),
    canRetry: false,
    closeAfterDismiss: true,
  };
}

export function refusedResult(outcome: OrderOutcome): TelecomExecutionResult {
  const result = failedResult(outcome.reply);
  // Trying again would send the order in the form, which may be another one.
  const canRetry = result.canRetry && !outcome.isResumed;
  return { ...result, canRetry, message: withNotes(result.message, outcome) };
}

export function failedResult(reply: TelecomOrderReply): TelecomExecutionResult {
  const message = getResponseMessage(reply);
  return {
    ...STAYS_OPEN,
    type: "failed",
    title: "لم تكتمل العملية",
    message,
    operationRef: pickOperationReference(reply),
    canRetry: isExplicitFailureMessage(message),
  };
}

export function unpricedResult(reply: TelecomOrderReply): TelecomExecutionResult {
  return {
    ...STAYS_OPEN,
    type: "failed",
    title: "تعذر تحديث المبلغ",
    message: sanitizeUserMessage(
      reply.RD || reply.message,
      "تعذر جلب المبلغ الحالي. حدّث الصفحة ثم أعد المحاولة.",
    ),
  };
}
