import { useApp } from "../../../frame/AppContext";
import { askInAlert } from "../../../frame/askInAlert";
import { describeOrder } from "../../../frame/describeOrder";
import { payOnce, type SentOutcome } from "../../../frame/payOnce";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import type { OrderSummary } from "../../../services/openOrders";
import { refusalReason, withRefusal } from "../../../services/replies";
import { getAccountScope } from "../../../services/session/accountScope";
import { captureOwner } from "../../../services/session/owner";
import { CryptoWalletError, endsQuote, replyOrRefusal } from "../wallet/errors";
import { createCryptoV2RequestId, type SentQuote } from "../wallet/orders";
import { cryptoStatusLabel, isCompleted, isFinalStatus } from "../wallet/statuses";
import { paidResult, paymentState, replyState, type PaidResult } from "./paymentState";

interface OutcomeTexts {
  title: string;
  message: string;
  button: string;
}

interface QuotePayment<Result> {
  kind: "fx" | "send";
  summary: OrderSummary;
  /** The confirmed price as the server knows it. */
  quoteToken: string;
  execute: (sent: SentQuote) => Promise<Result>;
  done: OutcomeTexts;
  open: OutcomeTexts;
  refusalTitle: string;
  refusalText: (error: CryptoWalletError) => string;
  /** Shows a refusal on the screen; `isPriceOver`: the quote can't be confirmed any more. */
  showRefusal: (text: string, isPriceOver: boolean) => void;
  /** The money was moved, or will be. Called before the outcome is shown. */
  onDone?: (result: Result) => void;
  /** The user has read the outcome, and is still on the screen. */
  afterDone: () => void;
  afterOpen: () => void;
}

const FINISHED_ONCE = "اكتمل الطلب الذي انقطع الاتصال أثناءه، ونُفذ مرة واحدة فقط.";
const EARLIER_IS_OPEN = "لم تظهر نتيجة الطلب السابق بعد. راجع سجل العمليات قبل إرسال طلب جديد.";
const CHECK_BALANCE = "راجع رصيدك وسجل العمليات قبل إرسال طلب جديد.";

/** Pays for a confirmed quote and shows the outcome. */
export function useQuotePayment() {
  const { userInfo } = useApp();
  const captureScreen = useOwnerCapture();

  return async function pay<Result extends PaidResult>(payment: QuotePayment<Result>): Promise<void> {
    const { kind, summary, quoteToken, execute } = payment;
    const owner = captureOwner();
    const isStillHere = captureScreen();

    async function showRefusal(message: string, isPriceOver: boolean): Promise<void> {
      if (isStillHere()) payment.showRefusal(message, isPriceOver);
      else await showOutcome({ title: payment.refusalTitle, message, button: "حسنًا" });
    }

    async function showSent(outcome: SentOutcome): Promise<boolean> {
      const { reply, isResumed } = outcome;
      if (replyState(reply) === "refused") {
        const isInDoubt = outcome.kind === "open";
        const reason = payment.refusalText(new CryptoWalletError("", reply));
        await showRefusal(isInDoubt ? `${reason}\n${EARLIER_IS_OPEN}` : reason, endsQuote(reply));
        return !isInDoubt;
      }
      if (outcome.kind === "done") {
        const result = paidResult(reply);
        payment.onDone?.(result as Result);
        await showOutcome(textsOfDone(payment, result?.operation?.status, isResumed && outcome.order));
        if (isStillHere()) payment.afterDone();
        return true;
      }
      const message = withRefusal(refusalReason(reply), payment.open.message);
      await showOutcome({ ...payment.open, message });
      if (isStillHere()) payment.afterOpen();
      return false;
    }

    await payOnce({
      scope: getAccountScope(userInfo),
      service: `crypto-${kind}`,
      summary,
      request: {},
      quote: quoteToken,
      newRequestId: () => createCryptoV2RequestId(kind),
      isWanted: isStillHere,
      stateOf: paymentState,
      send: ({ id, quote }) => replyOrRefusal(execute({ quoteToken: quote, clientRequestId: id })),
      async show(outcome) {
        if (!owner.isCurrent()) return false;
        if (outcome.kind !== "unsent") return showSent(outcome);
        await showRefusal(outcome.reason, false);
        return true;
      },
    });
  };
}

/** A resumed order may have ended long before its outcome could be read. */
function textsOfDone(
  { done, refusalTitle }: { done: OutcomeTexts; refusalTitle: string },
  status: unknown,
  resumed: SentOutcome["order"] | false,
): OutcomeTexts {
  const title = isFinalStatus(status) && !isCompleted(status) ? refusalTitle : done.title;
  const message =
    title === refusalTitle
      ? `${cryptoStatusLabel(status)}. ${CHECK_BALANCE}`
      : [done.message, resumed && FINISHED_ONCE].filter(Boolean).join("\n");
  return { ...done, title, message: resumed ? `${describeOrder(resumed)}\n${message}` : message };
}

function showOutcome({ title, message, button }: OutcomeTexts): Promise<void> {
  return askInAlert(title, message, [{ text: button, answer: undefined }]);
}
