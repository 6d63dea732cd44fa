import { useState } from "react";
import { useApp } from "../../../frame/AppContext";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { useWorkUnderWay } from "../../../frame/useWorkUnderWay";
import { text } from "../../../lib/text";
import { asRecord, firstNonEmpty } from "../../../lib/values";
import { showAlert } from "../../../platform/alert";
import { dismissKeyboard } from "../../../platform/keyboard";
import { pickOperationReference } from "../../../services/operations/references";
import { isUncertain } from "../../../services/replies";
import { getAccountScope } from "../../../services/session/accountScope";
import { isExecutionLocked } from "../executionLock";
import { withResumedNote } from "../orders/messages";
import { isPendingResponse, priceGuardResponse, type TelecomOrderReply } from "../orders/reply";
import { mayPayTelecomOrder, sendTelecomOrder } from "../orders/sendOrder";
import { BLOCKED_RESULT, uncertainResult } from "../orders/sheet/executionResult";
import type { QuickOrder } from "./quickOrder";
import {
  createQuickRechargeUserError,
  getQuickRechargeResponseMessage,
  isQuickRechargeDuplicateWarning,
  isQuickRechargeSuccess,
  sanitizeQuickRechargeMessage,
} from "./quickRechargeRules";
import type { QuickSale } from "./quickSale";

export interface QuickRechargeResult {
  type: "success" | "pending" | "error";
  text: string;
  /** The operation's reference; may be empty. */
  ref: string;
  /** The order was taken. What stays chosen after that is sold again only when it is chosen again. */
  isSold?: boolean;
  /** Nobody knows how it ended: the next press tries the same order again. */
  isOpen?: boolean;
}

/** Sends one quick order at a time and says how it ended. */
export function useQuickExecution(onDone?: () => void) {
  const { userInfo, syncUserInfo } = useApp();
  const [result, setResult] = useState<QuickRechargeResult | null>(null);
  const [isBusy, runAlone] = useOneAtATime();
  useWorkUnderWay(isBusy || result !== null);
  const captureOwner = useOwnerCapture();

  function run(sale: QuickSale, makeOrder: () => Promise<QuickOrder>): void {
    const isRetry = result?.isOpen === true;
    void runAlone(async () => {
      setResult(null);
      dismissKeyboard();
      const isStillHere = captureOwner();
      try {
        if (await isExecutionLocked()) throw createQuickRechargeUserError(BLOCKED_RESULT.message);
        const order = await makeOrder();
        const scope = getAccountScope(userInfo);
        if (!isRetry && !(await mayPayTelecomOrder(scope, order))) return;
        if (!isStillHere()) return;
        const { reply, markSeen } = await sendTelecomOrder(scope, order);
        if (isStillHere()) await answer(sale, order, reply, isStillHere).finally(() => void markSeen());
        else void syncUserInfo(true);
      } catch (error) {
        setResult({ type: "error", text: text(asRecord(error).userMessage) || sale.failureText, ref: "" });
      }
    });
  }

  async function answer(
    sale: QuickSale,
    order: QuickOrder,
    reply: TelecomOrderReply,
    isStillHere: () => boolean,
  ): Promise<void> {
    if (isUncertain(reply)) {
      // What was typed stays, so that trying again sends the same order.
      finish({ type: "pending", text: uncertainResult(reply).message, ref: "", isOpen: true });
    } else if (priceGuardResponse(reply)) {
      throw createQuickRechargeUserError(await sale.takeNewPrice(reply));
    } else if (order.force_recharge === false && isQuickRechargeDuplicateWarning(reply)) {
      askWhetherMeant(sale, order, reply, isStillHere);
    } else if (isPendingResponse(reply) || isQuickRechargeSuccess(reply)) {
      finish(describe(reply, sale.successText));
      sale.afterSale();
    } else {
      throw createQuickRechargeUserError(getQuickRechargeResponseMessage(reply));
    }
  }

  function finish(outcome: QuickRechargeResult): void {
    setResult(outcome);
    void syncUserInfo(true);
    onDone?.();
  }

  function askWhetherMeant(
    sale: QuickSale,
    order: QuickOrder,
    reply: TelecomOrderReply,
    isStillHere: () => boolean,
  ): void {
    const question = getQuickRechargeResponseMessage(
      reply,
      "توجد عملية ناجحة حديثة لهذا الرقم. هل تريد تنفيذ عملية جديدة؟",
    );
    showAlert("تنبيه تكرار", question, [
      { text: "إلغاء", style: "cancel" },
      {
        text: "تنفيذ جديد",
        style: "destructive",
        onPress: () => isStillHere() && run(sale, async () => ({ ...order, force_recharge: true })),
      },
    ]);
  }

  return { isBusy, result, clearResult: () => setResult(null), run };
}

function describe(reply: TelecomOrderReply, successText: string): QuickRechargeResult {
  const ref = pickOperationReference(reply);
  const shown = firstNonEmpty(reply.RD, reply.message);
  if (isPendingResponse(reply)) {
    const pendingText = withResumedNote(
      sanitizeQuickRechargeMessage(shown, "العملية قيد التحقق."),
      reply,
      true,
    );
    return { type: "pending", text: pendingText, ref, isSold: true };
  }
  const soldText = withResumedNote(sanitizeQuickRechargeMessage(shown, successText), reply);
  return { type: "success", text: soldText, ref, isSold: true };
}
