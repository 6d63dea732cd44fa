import { useApp } from "../../../frame/AppContext";
import { askInAlert } from "../../../frame/askInAlert";
import { payOnce } from "../../../frame/payOnce";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { isUncertain, replyText, type ReplyEnvelope } from "../../../services/replies";
import { getAccountScope } from "../../../services/session/accountScope";
import { captureOwner } from "../../../services/session/owner";
import { CryptoWalletError, endsQuote, leavesDoubt, refusesOrder, replyOrRefusal } from "../wallet/errors";
import { createCryptoV2RequestId, type SentQuote } from "../wallet/orders";

interface OutcomeTexts {
  title: string;
  message: string;
  button: string;
}

interface QuotePayment<Result> {
  /** What the person would call the same order: what, how much, to whom. */
  order: readonly unknown[];
  kind: "fx" | "send";
  /** As it stood on the screen. */
  price: string;
  /** The confirmed price as the server knows it. */
  quoteToken: string;
  execute: (sent: SentQuote) => Promise<Result>;
  done: OutcomeTexts;
  open: OutcomeTexts;
  refusalTitle: string;
  refusalText: (error: CryptoWalletError) => string;
  /** Shows a refusal on the screen; `isPriceOver`: the quote can't be confirmed any more. */
  showRefusal: (text: string, isPriceOver: boolean) => void;
  /** The money was moved, or will be; called before the person is told. */
  onDone?: (result: Result) => void;
  /** The person has read the outcome. */
  afterDone: () => void;
  afterOpen: () => void;
}

const FINISHED_ONCE = "اكتمل الطلب الذي انقطع الاتصال أثناءه، ونُفذ مرة واحدة فقط.";
const EARLIER_IS_OPEN = "لم تظهر نتيجة الطلب السابق المماثل بعد. راجع سجل العمليات قبل إرسال طلب جديد.";
const NOT_SENT = "لم يُرسل الطلب. حاول مرة أخرى.";

/** Pays for a confirmed quote and tells how that ended. */
export function useQuotePayment() {
  const { userInfo } = useApp();
  const captureScreen = useOwnerCapture();

  return async function pay<Result extends object>(payment: QuotePayment<Result>): Promise<void> {
    const { order, kind, price, quoteToken, execute } = payment;
    const owner = captureOwner();
    const isStillHere = captureScreen();

    async function tellRefusal(reply: ReplyEnvelope, wasSent: boolean): Promise<boolean> {
      const error = new CryptoWalletError("", reply);
      const reason = wasSent ? payment.refusalText(error) : replyText(reply, NOT_SENT);
      const isInDoubt = wasSent && leavesDoubt(reply);
      const message = isInDoubt && reply.resumedAttempt ? `${reason}\n${EARLIER_IS_OPEN}` : reason;
      if (isStillHere()) payment.showRefusal(message, endsQuote(error));
      else await tell({ title: payment.refusalTitle, message, button: "حسنًا" });
      return !isInDoubt;
    }

    await payOnce({
      scope: getAccountScope(userInfo),
      order,
      price,
      quote: quoteToken,
      newRequestId: () => createCryptoV2RequestId(kind),
      isWanted: isStillHere,
      isAboutOrder: refusesOrder,
      send: ({ id, quote }) =>
        replyOrRefusal(
          execute({ quoteToken: quote, clientRequestId: id }).then((result) => ({ paid: result })),
        ),
      async tell(reply, attempt) {
        if (!owner.isCurrent()) return false;
        const result = reply.paid as Result | undefined;
        if (!result && !isUncertain(reply)) return tellRefusal(reply, attempt !== undefined);
        if (!result || ("uncertain" in result && result.uncertain)) {
          await tell(payment.open);
          payment.afterOpen();
          return false;
        }
        payment.onDone?.(result);
        const { message } = payment.done;
        await tell({
          ...payment.done,
          message: reply.resumedAttempt ? `${message}\n${FINISHED_ONCE}` : message,
        });
        payment.afterDone();
        return true;
      },
    });
  };
}

function tell({ title, message, button }: OutcomeTexts): Promise<void> {
  return askInAlert(title, message, [{ text: button, answer: undefined }]);
}
