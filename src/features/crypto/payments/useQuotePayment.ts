import { useApp } from "../../../frame/AppContext";
import { askInAlert } from "../../../frame/askInAlert";
import { payOnce } from "../../../frame/payOnce";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import {
  isUncertain,
  refusalReason,
  replyText,
  type ReplyEnvelope,
  withRefusal,
} from "../../../services/replies";
import { getAccountScope } from "../../../services/session/accountScope";
import { captureOwner } from "../../../services/session/owner";
import { CryptoWalletError, endsQuote, leavesDoubt, refusesOrder, replyOrRefusal } from "../wallet/errors";
import { createCryptoV2RequestId, type SentQuote } from "../wallet/orders";
import { cryptoStatusLabel, isFinalStatus } from "../wallet/statuses";

interface OutcomeTexts {
  title: string;
  message: string;
  button: string;
}

/** What the server says of the order. */
interface PaidResult {
  uncertain?: boolean;
  operation?: { readonly status?: unknown };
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
  /** The person has read the outcome, and is still on the screen. */
  afterDone: () => void;
  afterOpen: () => void;
}

const FINISHED_ONCE = "اكتمل الطلب الذي انقطع الاتصال أثناءه، ونُفذ مرة واحدة فقط.";
const EARLIER_IS_OPEN = "لم تظهر نتيجة الطلب السابق المماثل بعد. راجع سجل العمليات قبل إرسال طلب جديد.";
const CHECK_BALANCE = "راجع رصيدك وسجل العمليات قبل إرسال طلب جديد.";
const NOT_SENT = "لم يُرسل الطلب. حاول مرة أخرى.";

/** Pays for a confirmed quote and tells how that ended. */
export function useQuotePayment() {
  const { userInfo } = useApp();
  const captureScreen = useOwnerCapture();

  return async function pay<Result extends PaidResult>(payment: QuotePayment<Result>): Promise<void> {
    const { order, kind, price, quoteToken, execute } = payment;
    const owner = captureOwner();
    const isStillHere = captureScreen();

    async function tellRefusal(reply: ReplyEnvelope, wasSent: boolean): Promise<boolean> {
      const error = new CryptoWalletError("", reply);
      const reason = wasSent ? payment.refusalText(error) : replyText(reply, NOT_SENT);
      const isInDoubt = wasSent && leavesDoubt(reply);
      const message = isInDoubt ? `${reason}\n${EARLIER_IS_OPEN}` : reason;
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
        const status = result?.operation?.status;
        if (!result || (result.uncertain && !isFinalStatus(status))) {
          const message = withRefusal(refusalReason(reply), payment.open.message);
          await tell({ ...payment.open, message });
          if (isStillHere()) payment.afterOpen();
          return false;
        }
        payment.onDone?.(result);
        await tell(endingOf(payment, status, attempt?.isResumed));
        if (isStillHere()) payment.afterDone();
        return true;
      },
    });
  };
}

/** A first try may have ended long before its answer was read. */
function endingOf(
  { done, refusalTitle }: { done: OutcomeTexts; refusalTitle: string },
  status: unknown,
  isResumed = false,
): OutcomeTexts {
  const isUndone = isFinalStatus(status) && status !== "completed";
  if (isUndone) {
    return { ...done, title: refusalTitle, message: `${cryptoStatusLabel(status)}. ${CHECK_BALANCE}` };
  }
  return isResumed ? { ...done, message: `${done.message}\n${FINISHED_ONCE}` } : done;
}

function tell({ title, message, button }: OutcomeTexts): Promise<void> {
  return askInAlert(title, message, [{ text: button, answer: undefined }]);
}
