/*
 * Sends a confirmed quote through `payOnce` and turns the outcome into an alert, a notice on the
 * screen or a step onward. `payOnce` drives the order through the callbacks it is given: `send`
 * executes the quote, `stateOf` sorts the reply, `check` looks up an earlier order and `show`
 * reports the end. `show` answers true for done, refused and unsent orders, and false while the
 * result is open or when the account has changed.
 */
import { useApp } from "../../../frame/AppContext";
import { askInAlert, showInAlert } from "../../../frame/askInAlert";
import { describeOrder } from "../../../frame/describeOrder";
import { payOnce, type SentOutcome } from "../../../frame/payOnce";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import type { OrderSummary } from "../../../services/openOrders";
import { refusalReason, replyText, withRefusal } from "../../../services/replies";
import { getAccountScope } from "../../../services/session/accountScope";
import { captureOwner } from "../../../services/session/owner";
import { CryptoWalletError, endsQuote, refusesOrder, replyOrRefusal } from "../wallet/errors";
import { createCryptoV2RequestId, type SentQuote } from "../wallet/orders";
import { getCryptoV2Operation } from "../wallet/queries";
import { cryptoStatusLabel, isCompleted, isFinalStatus } from "../wallet/statuses";
import { paidResult, paymentState, type PaidResult } from "./paymentState";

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
  /** The user has read the outcome. Called only if the outcome's button can still lead somewhere. */
  afterDone: () => void;
  afterOpen: () => void;
  /** Whether it can. By default, only while the user is on the payment's own screen. */
  canLeadOn?: () => boolean;
}

const FINISHED_ONCE = "اكتمل الطلب السابق، وقد نُفذ مرة واحدة فقط.";
const EARLIER_IS_OPEN = "لم تظهر نتيجة الطلب السابق بعد. راجع سجل العمليات قبل إرسال طلب جديد.";
const CHECK_BALANCE = "راجع رصيدك وسجل العمليات قبل إرسال طلب جديد.";

/** Pays for a confirmed quote and shows the outcome. */
export function useQuotePayment() {
  const { userInfo } = useApp();
  const captureScreen = useOwnerCapture();

  return async function pay<Result extends PaidResult>(payment: QuotePayment<Result>): Promise<void> {
    const { kind, summary, quoteToken, execute } = payment;
    // Both captures are taken before the first `await`, so they stand for the account and screen
    // that started the payment, not for those present when the reply arrives.
    const isSameOwner = captureOwner();
    const isStillHere = captureScreen();
    const { canLeadOn = isStillHere } = payment;

    async function showOutcome({ title, message, button }: OutcomeTexts, leadOn: () => void): Promise<void> {
      // Checked before the alert and again after it, because the user can leave while it is open.
      // If there is no way on, a plain alert is shown and `leadOn` isn't called.
      if (!canLeadOn()) return void (await showInAlert(title, message));
      await askInAlert(title, message, [{ text: button, answer: undefined }]);
      if (canLeadOn()) leadOn();
    }

    async function showRefusal(
      message: string,
      { isPriceOver = false, title = payment.refusalTitle } = {},
    ): Promise<void> {
      if (isStillHere()) payment.showRefusal(message, isPriceOver);
      else await showInAlert(title, message);
    }

    async function showSent(outcome: SentOutcome): Promise<boolean> {
      const { kind: state, reply, order, isResumed } = outcome;
      // A resumed order may differ from what the form shows now, and after leaving the screen
      // there is no form to compare with. In both cases the message starts with a description of
      // the order.
      const isOfForm = !isResumed && isStillHere();
      const named = (message: string) => (isOfForm ? message : `${describeOrder(order)}\n${message}`);
      const isOpen = state === "open";
      // The state can be open although this reply is a refusal. The reason is then shown with
      // `EARLIER_IS_OPEN` under the title for open orders, and the result is false instead of
      // true.
      if (state === "refused" || (isOpen && refusesOrder(reply))) {
        const refusal = payment.refusalText(new CryptoWalletError("", reply));
        const reason = reply.notSubmitted === true ? replyText(reply, refusal) : refusal;
        // A resumed order can carry an older quote than the one on the screen. If the screen shows
        // q2 and the order went out with q1, an expired q1 leaves q2 open to confirm.
        const isPriceOver = order.quote === quoteToken && endsQuote(reply);
        if (isOpen) {
          const title = payment.open.title;
          await showRefusal(named(`${reason}\n${EARLIER_IS_OPEN}`), { title, isPriceOver });
          return false;
        }
        await showRefusal(named(reason), { isPriceOver });
        return true;
      }
      if (state === "done") {
        const result = paidResult(reply);
        payment.onDone?.(result as Result);
        const texts = textsOfDone(payment, result?.operation?.status, isResumed);
        await showOutcome({ ...texts, message: named(texts.message) }, payment.afterDone);
        return true;
      }
      const message = withRefusal(refusalReason(reply), payment.open.message);
      await showOutcome({ ...payment.open, message: named(message) }, payment.afterOpen);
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
      // For a send, the current operation replaces the one in the first reply, so that
      // `textsOfDone` can tell whether the order has failed in the meantime.
      async check(_order, first) {
        const result = paidResult(first);
        // The server can't look up a single exchange, which is carried out at once.
        if (kind === "fx" || !result) return null;
        const operation = await getCryptoV2Operation(result.operation?.id, { force: true });
        return { ...first, paid: { ...result, operation } };
      },
      // The id and quote are the ones `payOnce` hands over, since a repeated order must keep those
      // it first went out with. A thrown `CryptoWalletError` becomes a reply that `stateOf` can
      // sort.
      send: ({ id, quote }) => replyOrRefusal(execute({ quoteToken: quote, clientRequestId: id })),
      async show(outcome) {
        // Another account may be in use by now, and it must not see the details of this order.
        if (!isSameOwner()) return false;
        if (outcome.kind !== "unsent") return showSent(outcome);
        await showRefusal(outcome.reason);
        return true;
      },
    });
  };
}

/** The texts of an outcome. A resumed order may have failed meanwhile, so its current status counts. */
function textsOfDone(
  { done, refusalTitle }: { done: OutcomeTexts; refusalTitle: string },
  status: unknown,
  isResumed: boolean,
): OutcomeTexts {
  // For an order that ended without completing, the title and message change, but the button
  // stays, so the user can still go on to the operations.
  if (isFinalStatus(status) && !isCompleted(status)) {
    return { ...done, title: refusalTitle, message: `${cryptoStatusLabel(status)}. ${CHECK_BALANCE}` };
  }
  return isResumed ? { ...done, message: `${done.message}\n${FINISHED_ONCE}` } : done;
}
