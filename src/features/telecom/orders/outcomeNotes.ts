/*
 * Extends the message about a sent order with a line on the resumed order and a line on its debt.
 * Empty parts are dropped before joining, so a new order without a debt keeps its message as it
 * is.
 */
import { rialsText } from "../../../lib/money";
import type { OrderState } from "../../../services/orderState";
import type { OrderOutcome } from "./outcome";

const RESUMED_NOTES: Record<OrderState, string> = {
  done: "اكتمل الطلب السابق، وقد نُفذ مرة واحدة فقط.",
  pending: "هذا هو الطلب السابق، وقد سُجل مرة واحدة فقط.",
  refused: "لم يُنفَّذ الطلب السابق.",
  open: "لم تتأكد بعد نتيجة الطلب السابق.",
};

/** Adds what the agent can't see in the form: which order was resumed, and the state of its debt. */
export function withNotes(message: string, outcome: OrderOutcome): string {
  const { kind, order, isResumed } = outcome;
  const resumed = isResumed && `${order.summary.what}: ${RESUMED_NOTES[kind]}`;
  return [message, resumed, debtNote(outcome)].filter(Boolean).join("\n");
}

function debtNote({ debt, isResumed }: OrderOutcome): string {
  switch (debt?.state) {
    case "recorded":
      // The customer is named only for a resumed order, whose debt may belong to someone other
      // than the customer now in the form.
      return isResumed ? `تم تسجيل الدين على ${debt.customerName}: ${rialsText(debt.amount, 2)}.` : "";
    case "unrecorded":
      return "لم يُسجَّل الدين على العميل؛ سجّله من التنبيه أعلى شاشة «الشحن والباقات».";
    case "open":
      return "لم يُسجَّل الدين على العميل بعد؛ إذا نجحت العملية فسجّله من التنبيه أعلى شاشة «الشحن والباقات».";
    // Reached by "none" and by an order without a debt, where the state is undefined.
    default:
      return "";
  }
}
