/*
 * Sends the order of a quick sale through payTelecomOrder and turns the outcome into the one
 * result that the screen shows. The sale supplies its texts, its reaction to a new price and its
 * clearing, so this code needs no knowledge of the kinds of sale. The result state also keeps an
 * order that is still open, and the next run takes it up from there. Clearing the result therefore
 * drops that order too, and the next run calls makeOrder.
 */
import { useState } from "react";
import { useApp } from "../../../frame/AppContext";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { useWorkUnderWay } from "../../../frame/useWorkUnderWay";
import { text } from "../../../lib/text";
import { asRecord } from "../../../lib/values";
import { dismissKeyboard } from "../../../platform/keyboard";
import { getAccountScope } from "../../../services/session/accountScope";
import type { TelecomOutcome } from "../orders/outcome";
import { withNotes } from "../orders/outcomeNotes";
import { payTelecomOrder } from "../orders/payOrder";
import { priceGuardResponse } from "../orders/reply";
import type { QuickOrder } from "./quickOrder";
import { getQuickRechargeResponseMessage } from "./quickRechargeRules";
import { failure, openOutcome, soldOutcome, type QuickRechargeResult } from "./quickResult";
import type { QuickSale } from "./quickSale";

/** Sends one quick order at a time and shows its outcome. */
export function useQuickExecution(onDone?: () => void) {
  const { userInfo } = useApp();
  const [result, setResult] = useState<QuickRechargeResult | null>(null);
  const [isBusy, runAlone] = useOneAtATime();
  useWorkUnderWay(result !== null);
  const captureScreen = useOwnerCapture();

  function run(sale: QuickSale, makeOrder: () => Promise<QuickOrder>): void {
    // This is the value of the render that created run, so the setResult(null) below does not lose
    // it.
    const openOrder = result?.openOrder;
    void runAlone(async () => {
      setResult(null);
      dismissKeyboard();
      // Captured before anything is awaited and asked again when the outcome arrives. If it then
      // says no, the outcome is not shown and onDone is not called.
      const isStillHere = captureScreen();
      try {
        // makeOrder, with its checks of the form, runs only if there is no open request. A resumed
        // order sends its stored request, whatever the form holds now.
        await payTelecomOrder({
          scope: getAccountScope(userInfo),
          request: openOrder?.request ?? (await makeOrder()),
          choice: openOrder,
          isWanted: isStillHere,
          show: async (outcome) => {
            if (isStillHere()) await show(sale, outcome, openOrder !== undefined);
          },
        });
      } catch (error) {
        // Errors with a userMessage, such as those from prepareOrder, show their own text. Others
        // get the general failure text of the sale.
        setResult(failure(text(asRecord(error).userMessage) || sale.failureText));
      }
    });
  }

  // onDone is called for open, pending and done outcomes, but not for unsent or refused ones,
  // which end as failures.
  async function show(sale: QuickSale, outcome: TelecomOutcome, isRetry: boolean): Promise<void> {
    switch (outcome.kind) {
      case "unsent":
        setResult(failure(outcome.reason));
        break;
      case "open":
        // What was typed stays, as the next press resumes the order, or asks if the form shows another one.
        setResult(openOutcome(outcome, isRetry || !outcome.isResumed));
        onDone?.();
        break;
      case "pending":
      case "done":
        setResult(soldOutcome(outcome, sale.successText));
        onDone?.();
        // A Yemen 4G sale empties its size and package here, while a fixed credit sale keeps its
        // category because it sets staysAfterSale.
        if (!sale.staysAfterSale) sale.clearChoice();
        break;
      case "refused": {
        const { reply } = outcome;
        const isNewPrice = priceGuardResponse(reply);
        // For a new price the sale reloads its data first, and the message appears after that.
        // Nothing is sent again until the agent presses once more.
        const message = isNewPrice ? await sale.takeNewPrice(reply) : getQuickRechargeResponseMessage(reply);
        setResult(failure(withNotes(message, outcome)));
      }
    }
  }

  return { isBusy, result, clearResult: () => setResult(null), run };
}
