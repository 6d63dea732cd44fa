import { isFresh } from "../../../lib/dates";
import type { ReplyEnvelope } from "../../../services/replies";
import { noteNewOutcome } from "../../../ui/justShown";
import {
  confirmationDelay,
  consumeConfirmation,
  postponeConfirmation,
  startConfirmation,
} from "./returnChecks";
import type { FollowedPayment } from "./followedPayment";
import type { PaymentControllerOptions } from "./paymentController";
import {
  automaticPaymentCheckAllowed,
  isOpenPayment,
  isPaymentFinal,
  retryDelayMs,
  verifiedPayment,
} from "./paymentRules";
import type { PaymentView } from "./paymentView";
import { readCatalog, readSession, type CheckoutSession, type FundingPayment } from "./serverRecords";

const REQUEST_UNKNOWN = "لم يظهر الطلب في السجل بعد. يمكنك استعادة الطلب نفسه دون إنشاء مرجع دفع آخر.";

type ProgressOptions = Pick<PaymentControllerOptions, "api" | "native" | "untilRead">;

/** Follows one account's top-ups: applies the server's replies, and asks for the status when a check is due. */
export function createPaymentProgress(view: PaymentView, { api, native, untilRead }: ProgressOptions) {
  const { following, history, now, state, publish, whileCurrent, run } = view;
  /** Opens the checkout that is waiting. */
  let session: CheckoutSession | null = null;

  /** The checkout was never opened, or its page can still be paid. */
  function canResume(payment: FundingPayment | null): boolean {
    if (!following.current()?.record.presented) return session !== null;
    return native.staysOpen() && payment !== null && isOpenPayment(payment);
  }

  function isAutomaticCheckDue({ payment, repliedAt }: FollowedPayment): boolean {
    const isResting = payment !== null && isFresh(repliedAt, retryDelayMs(payment), now());
    return !isResting && automaticPaymentCheckAllowed(state().payment, now());
  }

  /** Applies the server's reply about the followed payment. */
  async function accept(reply: ReplyEnvelope): Promise<void> {
    const record = following.current()?.record;
    const payment = verifiedPayment(reply, record?.requestId);
    if (!payment) {
      publish({
        phase: record ? "pending" : "ready",
        canRecoverRequest: record?.amount !== undefined,
        error: record ? REQUEST_UNKNOWN : "",
      });
      return;
    }

    const isFinal = isPaymentFinal(payment);
    history.note(payment);
    if (!isFinal) following.note(payment, now());
    const checkout = readSession(reply.session);
    if (checkout && checkout.environment !== "prod") throw new Error("تعذّر تأكيد بيئة الدفع.");
    session = isFinal ? null : checkout;
    publish({
      payment,
      canRecoverRequest: false,
      canResume: canResume(payment),
      phase: isFinal ? "result" : "pending",
    });
    if (!isFinal) return;
    noteNewOutcome();
    // If the app ends or the screen closes before the outcome was read, the next screen must show it again.
    await whileCurrent(untilRead());
    await whileCurrent(following.forget());
  }

  const askStatus = async (body: { requestId: string; verify?: true; checkoutReturned?: true }) =>
    accept(await whileCurrent(api.getMirvaloPaymentStatus(body)));

  /** Makes the automatic check, if one is due. */
  async function checkStatus(): Promise<void> {
    const followed = following.current();
    if (!followed) return;
    const { requestId, confirmation } = followed.record;
    if (confirmation) await confirmReturned();
    else if (isAutomaticCheckDue(followed)) await askStatus({ requestId });
  }

  /**
   * Opens the window of checks if the app ended while the checkout was open. Opens another one after its end if the page
   * stays open, as it may be paid much later.
   */
  async function openConfirmation(): Promise<void> {
    const record = following.current()?.record;
    if (!record?.presented) return;
    const isOver = native.staysOpen() && confirmationDelay(record.confirmation, now()) === null;
    if (record.confirmation && !isOver) return;
    await whileCurrent(following.save({ ...record, confirmation: startConfirmation(now()) }));
  }

  /** Makes the check that is due after the checkout's return. */
  async function confirmReturned(): Promise<void> {
    const record = following.current()?.record;
    if (!record?.confirmation || confirmationDelay(record.confirmation, now()) !== 0) return;
    // Counted before it is sent, so that it also counts if the app ends before the reply.
    const confirmation = consumeConfirmation(record.confirmation, now());
    await whileCurrent(following.save({ ...record, confirmation }));

    const { requestId } = record;
    // `checkoutReturned` makes the server refuse any later payment in that checkout.
    const isLeft = !native.staysOpen() && state().payment?.checkoutClosed !== true;
    await askStatus({ requestId, verify: true, ...(isLeft && { checkoutReturned: true }) });
    const open = following.current()?.record;
    if (!open?.confirmation) return;
    const earliest = now() + Math.max(15, state().payment?.verifyAfterSeconds ?? 0) * 1000;
    await whileCurrent(
      following.save({ ...open, confirmation: postponeConfirmation(open.confirmation, earliest) }),
    );
  }

  async function loadHistory(options?: { before?: string | number; force?: boolean }): Promise<void> {
    await history.load(options);
    const card = state().payment;
    // After a restart the card is still empty, and only the request's id tells which row is meant.
    const followedId = following.current()?.record.requestId;
    const listed = history.find(({ reference, requestId }) =>
      card ? reference === card.reference : followedId !== undefined && requestId === followedId,
    );
    const isNews = listed && (!card || (isPaymentFinal(listed) && !isPaymentFinal(card)));
    if (isNews) await accept({ success: true, payment: listed });
    else if (card) history.note(card);
    publish({});

    const open = history.firstOpen();
    if (!open || following.current() || isPaymentFinal(state().payment)) return;
    await whileCurrent(following.save({ v: 1, requestId: open.requestId }));
    publish({ phase: "pending", payment: open });
    await checkStatus();
  }

  /** After the confirmation window has ended, the history still shows the outcome. */
  async function findOutcome(): Promise<void> {
    if (!state().catalog?.trackingAvailable) return;
    await openConfirmation();
    await confirmReturned();
    // The check is automatic, so its failure isn't shown.
    await loadHistory({ force: true }).catch(() => undefined);
  }

  /** Loads the catalogue, and then the status of the account's payments. */
  async function loadCatalogAndPayments(): Promise<void> {
    const reply = await whileCurrent(api.getMirvaloCatalog());
    if (reply.success !== true) throw new Error("تعذّر التحقق من خدمة شحن الرصيد.");
    const catalog = readCatalog(reply);
    if (catalog.mode === "test" || !catalog.canCredit) throw new Error("تعذّر تأكيد بيئة الدفع.");
    const nativeAvailable = await whileCurrent(native.available());
    publish({ catalog, nativeAvailable });
    publish({ phase: view.restingPhase() });
    if (!catalog.trackingAvailable) return;
    await checkStatus();
    await loadHistory();
  }

  return {
    accept,
    askStatus,
    checkStatus,
    openConfirmation,
    confirmReturned,
    loadHistory,
    loadCatalogAndPayments,

    canResume,
    hasSession: () => session !== null,

    /** A session opens the checkout at most once. */
    takeSession(): CheckoutSession | null {
      const taken = session;
      session = null;
      return taken;
    },

    /** For timers and the return to the foreground. */
    async check(): Promise<void> {
      const followed = following.current();
      if (!followed) return;
      const { confirmation } = followed.record;
      const delay = confirmationDelay(confirmation, now());
      if (confirmation && delay === null) await run(findOutcome);
      else if (delay) publish({});
      else if (delay === 0 || isAutomaticCheckDue(followed)) await run(checkStatus);
    },

    /** For a timer: checks the open payments that the user has left for another one. */
    async checkOthers(): Promise<void> {
      if (!view.isCurrent() || !state().catalog?.trackingAvailable) return;
      const { history: known } = history.shown();
      await history.followUp(following.current()?.record.requestId);
      // Each published state restarts the timer of the followed payment, so publish only a change.
      if (history.shown().history !== known) publish({});
    },
  };
}
