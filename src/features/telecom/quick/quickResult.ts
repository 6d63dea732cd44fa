import { firstNonEmpty } from "../../../lib/values";
import { pickOperationReference } from "../../../services/operations/references";
import { uncertainResult } from "../orders/executionResult";
import { withResumedNote } from "../orders/messages";
import { getAuthoritativeDeductedAmount, isPendingResponse, type TelecomOrderReply } from "../orders/reply";
import { sanitizeQuickRechargeMessage } from "./quickRechargeRules";

/** How a quick order ended, as its card tells it. */
export interface QuickRechargeResult {
  type: "success" | "pending" | "error";
  text: string;
  /** The operation's reference; may be empty. */
  ref: string;
  /** What the wallet paid, in rials. */
  amount?: number;
  /** The order was taken. What stays chosen after that is sold again only when it is chosen again. */
  isSold?: boolean;
  /** Nobody knows how it ended: the next press tries the same order again. */
  isOpen?: boolean;
}

export const failure = (text: string): QuickRechargeResult => ({ type: "error", text, ref: "" });

export function openOutcome(reply: TelecomOrderReply): QuickRechargeResult {
  return { type: "pending", text: uncertainResult(reply).message, ref: "", isOpen: true };
}

export function soldOutcome(
  reply: TelecomOrderReply,
  successText: string,
  expectedAmount: number,
): QuickRechargeResult {
  const isPending = isPendingResponse(reply);
  const ownText = isPending ? "العملية قيد التحقق." : successText;
  const shown = sanitizeQuickRechargeMessage(firstNonEmpty(reply.RD, reply.message), ownText);
  return {
    type: isPending ? "pending" : "success",
    text: withResumedNote(shown, reply, isPending),
    ref: pickOperationReference(reply),
    amount: getAuthoritativeDeductedAmount(reply, expectedAmount),
    isSold: true,
  };
}
