import { useState } from "react";
import { useApp } from "../../../frame/AppContext";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { useWorkUnderWay } from "../../../frame/useWorkUnderWay";
import { withUnit } from "../../../lib/money";
import { text } from "../../../lib/text";
import { asRecord } from "../../../lib/values";
import { dismissKeyboard } from "../../../platform/keyboard";
import { getAccountScope } from "../../../services/session/accountScope";
import { payTelecomOrder } from "../orders/payOrder";
import { classifyReply, type TelecomOrderReply } from "../orders/reply";
import type { QuickOrder } from "./quickOrder";
import {
  formatQuickRechargeMoney,
  getQuickRechargeResponseMessage,
  isQuickRechargeSuccess,
} from "./quickRechargeRules";
import { failure, openOutcome, soldOutcome, type QuickRechargeResult } from "./quickResult";
import type { QuickSale } from "./quickSale";

/** Sends one quick order at a time and says how it ended. */
export function useQuickExecution(onDone?: () => void) {
  const { userInfo } = useApp();
  const [result, setResult] = useState<QuickRechargeResult | null>(null);
  const [isBusy, runAlone] = useOneAtATime();
  useWorkUnderWay(result !== null);
  const captureOwner = useOwnerCapture();

  function run(sale: QuickSale, makeOrder: () => Promise<QuickOrder>): void {
    const isRetry = result?.isOpen === true;
    void runAlone(async () => {
      setResult(null);
      dismissKeyboard();
      const isStillHere = captureOwner();
      try {
        const order = await makeOrder();
        await payTelecomOrder({
          scope: getAccountScope(userInfo),
          request: order,
          price: withUnit(formatQuickRechargeMoney(order.expectedWalletAmount)),
          isRetry,
          isWanted: isStillHere,
          tell: async (reply) => {
            if (isStillHere()) await tell(sale, reply, order.expectedWalletAmount);
            return isStillHere();
          },
        });
      } catch (error) {
        setResult(failure(text(asRecord(error).userMessage) || sale.failureText));
      }
    });
  }

  async function tell(sale: QuickSale, reply: TelecomOrderReply, expectedAmount: number): Promise<void> {
    switch (classifyReply(reply, isQuickRechargeSuccess)) {
      case "uncertain":
        // What was typed stays, so that trying again sends the same order.
        setResult(openOutcome(reply));
        onDone?.();
        break;
      case "price-changed":
        setResult(failure(await sale.takeNewPrice(reply)));
        break;
      case "pending":
      case "success":
        setResult(soldOutcome(reply, sale.successText, expectedAmount));
        onDone?.();
        sale.afterSale();
        break;
      case "refused":
        setResult(failure(getQuickRechargeResponseMessage(reply)));
    }
  }

  return { isBusy, result, clearResult: () => setResult(null), run };
}
