import { useApp } from "../../../frame/AppContext";
import { askInAlert } from "../../../frame/askInAlert";
import { mayPay } from "../../../frame/mayPay";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { refreshOperationsForUser } from "../../../services/operations/ledger";
import { getAccountScope } from "../../../services/session/accountScope";
import { captureOwner } from "../../../services/session/owner";
import { beginWork } from "../../../services/workUnderWay";
import type { CryptoWalletError } from "../wallet/errors";
import { payQuote, type QuotePayment } from "./payQuote";

interface OutcomeTexts {
  title: string;
  message: string;
  button: string;
}

interface ToldPayment<Result> extends QuotePayment<Result> {
  done: OutcomeTexts;
  open: OutcomeTexts;
  refusalTitle: string;
  refusalText: (error: CryptoWalletError) => string;
  /** The money was moved, or will be; called before the person is told. */
  onDone?: (result: Result) => void;
  /** The person has read the outcome. */
  afterDone: () => void;
  afterOpen: () => void;
}

export interface Refusal {
  error: CryptoWalletError;
  text: string;
}

const FINISHED_ONCE = "اكتمل الطلب الذي انقطع الاتصال أثناءه، ونُفذ مرة واحدة فقط.";
const EARLIER_IS_OPEN = "لم تظهر نتيجة الطلب السابق المماثل بعد. راجع سجل العمليات قبل إرسال طلب جديد.";

/** Pays for a confirmed quote and tells how that ended. */
export function useQuotePayment() {
  const { userInfo, syncUserInfo } = useApp();
  const captureScreen = useOwnerCapture();

  /** Resolves to the refusal for the screen to show; null when there is nothing more to say. */
  async function pay<Result extends object>(payment: ToldPayment<Result>): Promise<Refusal | null> {
    // Until the outcome was read, which may be after the screen was left.
    const endWork = beginWork();
    try {
      return await payAndTell(payment);
    } finally {
      endWork();
    }
  }

  async function payAndTell<Result extends object>(payment: ToldPayment<Result>): Promise<Refusal | null> {
    const scope = getAccountScope(userInfo);
    const owner = captureOwner();
    const isStillHere = captureScreen();
    if (!(await mayPay(scope, payment.order)) || !isStillHere()) return null;

    const { end, isResumed, markSeen } = await payQuote(scope, payment);
    if (!owner.isCurrent()) return null;
    void syncUserInfo(true);
    refreshOperationsForUser(userInfo).catch(() => undefined);

    if (end.state === "refused") {
      const reason = end.heldBack || payment.refusalText(end.error);
      // The refusal of a second try may say nothing about the first.
      if (!isResumed) await markSeen();
      const text = isResumed ? `${reason}\n${EARLIER_IS_OPEN}` : reason;
      if (!isStillHere()) await tell({ title: payment.refusalTitle, message: text, button: "حسنًا" });
      return { error: end.error, text };
    }
    if (end.state === "open" || ("uncertain" in end.result && end.result.uncertain)) {
      await tell(payment.open);
      payment.afterOpen();
      return null;
    }
    const { title, message, button } = payment.done;
    payment.onDone?.(end.result);
    const isRead = tell({ title, message: isResumed ? `${message}\n${FINISHED_ONCE}` : message, button });
    await markSeen();
    await isRead;
    payment.afterDone();
    return null;
  }
  return pay;
}

function tell({ title, message, button }: OutcomeTexts): Promise<void> {
  return askInAlert(title, message, [{ text: button, answer: undefined }]);
}
