import { firstNonEmpty } from "../../../lib/values";
import { pickOperationReference } from "../../../services/operations/references";
import { uncertainResult } from "../orders/executionResult";
import type { OrderOutcome, TelecomOrder } from "../orders/outcome";
import { withNotes } from "../orders/outcomeNotes";
import { paidAmount } from "../orders/reply";
import { sanitizeQuickRechargeMessage } from "./quickRechargeRules";

/** A quick order's outcome, as its card shows it. */
export interface QuickRechargeResult {
  type: "success" | "pending" | "error";
  text: string;
  /** The operation's reference; may be empty. */
  ref: string;
  /** The line that the order is for. */
  phone?: string;
  /** What the wallet paid, in rials. */
  amount?: number;
  /** The order was accepted. The same choice is only sold again if the agent chooses it again. */
  isSold?: boolean;
  /** The order in the form, if its outcome isn't known. The next press resumes it. */
  openOrder?: TelecomOrder;
}

export const failure = (text: string): QuickRechargeResult => ({ type: "error", text, ref: "" });

export function openOutcome(outcome: OrderOutcome, isInForm: boolean): QuickRechargeResult {
  const { message, openOrder } = uncertainResult(outcome);
  const { phone } = outcome.order.request;
  return { type: "pending", text: message, ref: "", phone, ...(isInForm && { openOrder }) };
}

export function soldOutcome(outcome: OrderOutcome, successText: string): QuickRechargeResult {
  const { kind, reply } = outcome;
  const isPending = kind === "pending";
  const ownText = isPending ? "العملية قيد التحقق." : successText;
  const shown = sanitizeQuickRechargeMessage(firstNonEmpty(reply.RD, reply.message), ownText);
  return {
    type: isPending ? "pending" : "success",
    text: withNotes(shown, outcome),
    ref: pickOperationReference(reply),
    phone: outcome.order.request.phone,
    amount: paidAmount(outcome),
    isSold: true,
  };
}
