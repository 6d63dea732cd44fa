import { pickOperationReference } from "../../../services/operations/references";
import { refusalReason } from "../../../services/replies";
import {
  getResponseMessage,
  isExplicitFailureMessage,
  sanitizeUserMessage,
  withResumedNote,
} from "./messages";
import type { TelecomOrderReply } from "./reply";

/** How an order ended, as its card tells it. */
export interface TelecomExecutionResult {
  type: "success" | "pending" | "failed" | "blocked";
  title: string;
  message: string;
  operationRef?: string;
  /** What the wallet paid; 0 or none shows no amount. */
  amount?: number;
  /** Offers to send the order again. */
  canRetry: boolean;
  /** Leaving the card leaves the order too. */
  closeAfterDismiss: boolean;
}

const STAYS_OPEN = { canRetry: false, closeAfterDismiss: false };
const IS_OVER = { canRetry: false, closeAfterDismiss: true };

export const BLOCKED_RESULT: TelecomExecutionResult = {
  ...STAYS_OPEN,
  type: "blocked",
  title: "التنفيذ متوقف",
  message:
    "خدمة الاتصالات موقوفة مؤقتًا من إعدادات التطبيق.\nلتشغيلها امسح رقم الهاتف، ثم اضغط مطولًا على الأيقونة في تبويب «الباقات».",
};

const NO_REPLY = "لم يصل رد مكتمل من الخادم.";
const LOOK_FIRST = "تحقق من سجل العمليات قبل إعادة التنفيذ.";

/** No complete reply came. The order may have been carried out, so this never counts as a failure. */
export const UNCERTAIN_RESULT: TelecomExecutionResult = {
  ...STAYS_OPEN,
  type: "pending",
  title: "تعذر الاتصال",
  message: `${NO_REPLY} ${LOOK_FIRST}`,
};

export function uncertainResult(reply: TelecomOrderReply): TelecomExecutionResult {
  // The text for a time-out sends the person to the operations log itself.
  if (reply.timeout) return { ...UNCERTAIN_RESULT, message: getResponseMessage(reply) };
  const open = { ...UNCERTAIN_RESULT, canRetry: true };
  const reason = refusalReason(reply);
  if (!reason) return open;
  const message = `${sanitizeUserMessage(reason)}\n${LOOK_FIRST}`;
  return { ...open, title: "لم تتأكد النتيجة", message };
}

export function pendingResult(reply: TelecomOrderReply, amount: number): TelecomExecutionResult {
  const message = sanitizeUserMessage(
    reply.RD || reply.message,
    "تم تسجيل العملية وهي قيد التحقق. لا تعِد إرسالها.",
  );
  return {
    ...IS_OVER,
    type: "pending",
    title: "العملية قيد التحقق",
    message: withResumedNote(message, reply, true),
    operationRef: pickOperationReference(reply),
    amount,
  };
}

export function successResult(reply: TelecomOrderReply, amount: number): TelecomExecutionResult {
  return {
    ...IS_OVER,
    type: "success",
    title: "تم التنفيذ",
    message: withResumedNote(
      sanitizeUserMessage(reply.RD || reply.message, "تم تنفيذ العملية بنجاح."),
      reply,
    ),
    operationRef: pickOperationReference(reply),
    amount,
  };
}

/** The order is paid whatever became of the debt. */
export function withoutDebt(result: TelecomExecutionResult): TelecomExecutionResult {
  return {
    ...result,
    message: `${result.message}\nلم يُسجَّل الدين على العميل؛ سجّله من التنبيه أعلى شاشة الشحن.`,
  };
}

/** The order is open, and so is what the customer owes for it. */
export function withDebtToCome(result: TelecomExecutionResult): TelecomExecutionResult {
  const note = "لم يُسجَّل الدين على العميل بعد؛ إذا نجحت العملية فسجّله من التنبيه أعلى شاشة الشحن.";
  return { ...result, message: `${result.message}\n${note}` };
}

export function failedResult(reply: TelecomOrderReply): TelecomExecutionResult {
  const message = getResponseMessage(reply);
  return {
    type: "failed",
    title: "لم تكتمل العملية",
    message,
    operationRef: pickOperationReference(reply),
    canRetry: isExplicitFailureMessage(message),
    closeAfterDismiss: false,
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
