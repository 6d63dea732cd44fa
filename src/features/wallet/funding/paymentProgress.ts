import { isFresh } from "../../../lib/dates";
import type { ReplyEnvelope } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { createToldActions } from "../toldActions";
import { confirmationDelay, consumeConfirmation, postponeConfirmation } from "./confirmation";
import { followPayment, type FollowedPayment, type PaymentStorage } from "./followedPayment";
import { INITIAL_FUNDING_STATE, type FundingState } from "./fundingState";
import type { ScopedMirvaloApi } from "./mirvaloGateway";
import { createPaymentHistory } from "./paymentHistory";
import { automaticPaymentCheckAllowed, isPaymentFinal, retryDelayMs, verifiedPayment } from "./paymentRules";
import { readCatalog, readSession, type CheckoutSession, type FundingPayment } from "./serverRecords";

export interface PaymentControllerOptions {
  api: ScopedMirvaloApi;
  storage: PaymentStorage;
  scope: AccountScope;
  /** The account may top up. */
  eligible?: boolean;
  /** The screen still shows this account. */
  isCurrent: () => boolean;
  /** 40 hexadecimal digits that nobody can guess. */
  randomId: () => Promise<string>;
  /** The person sees the app now. */
  isInFront: () => boolean;
  /** Asks before a payment is cancelled that somebody may be making on another phone now. */
  mayCancelElsewhere: () => Promise<boolean>;
  native: {
    available: () => Promise<boolean>;
    present: (session: CheckoutSession) => Promise<void>;
  };
  publish: (state: FundingState) => void;
  /** Called once for each credit that the app learns of, or for several that it finds together. */
  onCredit?: (payment: FundingPayment) => void;
  now?: () => number;
}

const UNKNOWN_FAILURE = "تعذّر تأكيد الدفع الآن. يمكنك العودة لفحص الحالة؛ لن يُعاد إرسال الدفع تلقائيًا.";
const REQUEST_UNKNOWN = "لم يظهر الطلب في السجل بعد. يمكنك استعادة الطلب نفسه دون إنشاء مرجع دفع آخر.";

/** What the app knows of one account's top-ups: it takes what the server says, and asks when a check is due. */
export function createPaymentProgress(options: PaymentControllerOptions) {
  const { api, native, now = Date.now } = options;
  const following = followPayment(options.scope, options.storage);
  const history = createPaymentHistory({ api, now, whileCurrent, onCredit: options.onCredit });
  let state = INITIAL_FUNDING_STATE;
  let closed = false;
  /** Opens the checkout that is waiting. */
  let session: CheckoutSession | null = null;

  const isCurrent = () => !closed && options.isCurrent();
  const run = createToldActions({ isCurrent, change: publish, tellFailure });

  function publish(changes: Partial<FundingState>): void {
    if (!isCurrent()) return;
    const record = following.current()?.record;
    const confirmation = record?.confirmation;
    state = {
      ...state,
      ...changes,
      ...history.shown(),
      startedElsewhere: record !== undefined && record.amount === undefined,
      returnTracking: confirmation !== undefined,
      confirmationDelayMs: confirmationDelay(confirmation, now()),
    };
    options.publish(state);
  }

  /** Ends the action, unseen, when the screen has meanwhile turned to another account or closed. */
  async function whileCurrent<T>(work: Promise<T>): Promise<T> {
    const result = await work;
    if (!isCurrent()) throw new Error("PAYMENT_SCREEN_LEFT");
    return result;
  }

  function tellFailure(error: unknown): void {
    const message = error instanceof Error ? error.message : "";
    publish({
      error: /^(تعذّر|أدخل)/.test(message) ? message : UNKNOWN_FAILURE,
      phase: restingPhase(),
    });
  }

  /** Where the screen stands when no step has just changed that. */
  function restingPhase(): FundingState["phase"] {
    if (following.current()) return "pending";
    if (isPaymentFinal(state.payment)) return "result";
    return formPhase();
  }

  /** Without a catalogue the amount form can only offer to ask for it again. */
  const formPhase = () => (state.catalog ? "ready" : "blocked");

  function isAutomaticCheckDue({ payment, toldAt }: FollowedPayment): boolean {
    const isResting = payment !== null && isFresh(toldAt, retryDelayMs(payment), now());
    return !isResting && automaticPaymentCheckAllowed(state.payment, now());
  }

  /** An outcome that came while the app was away has been read by nobody: the next opening must show it again. */
  async function forgetOnceSeen(): Promise<void> {
    if (options.isInFront()) await whileCurrent(following.forget());
  }

  /** Takes what the server says of the followed payment. */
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
      canResume: session !== null && !record?.presented,
      phase: isFinal ? "result" : "pending",
    });
    if (isFinal) await forgetOnceSeen();
  }

  const askStatus = async (body: { requestId: string; verify?: true; checkoutReturned?: true }) =>
    accept(await whileCurrent(api.getMirvaloPaymentStatus(body)));

  /** The check that nobody asked for, when one is due. */
  async function checkStatus(): Promise<void> {
    const followed = following.current();
    if (!followed) return;
    const { requestId, confirmation } = followed.record;
    if (confirmation) await confirmReturned();
    else if (isAutomaticCheckDue(followed)) await askStatus({ requestId });
  }

  /** Makes the check that is due after the checkout's return. */
  async function confirmReturned(): Promise<void> {
    const record = following.current()?.record;
    if (!record?.confirmation || confirmationDelay(record.confirmation, now()) !== 0) return;
    // Counted first, so that it counts even when the app ends before the reply.
    const confirmation = consumeConfirmation(record.confirmation, now());
    await whileCurrent(following.save({ ...record, confirmation }));

    const { requestId } = record;
    const isKnownClosed = state.payment?.checkoutClosed === true;
    await askStatus({ requestId, verify: true, ...(!isKnownClosed && { checkoutReturned: true }) });
    const open = following.current()?.record;
    if (!open?.confirmation) return;
    const earliest = now() + Math.max(15, state.payment?.verifyAfterSeconds ?? 0) * 1000;
    await whileCurrent(
      following.save({ ...open, confirmation: postponeConfirmation(open.confirmation, earliest) }),
    );
  }

  async function loadHistory(options?: { before?: string | number; force?: boolean }): Promise<void> {
    await history.load(options);
    const card = state.payment;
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
    if (!open || following.current() || isPaymentFinal(state.payment)) return;
    await whileCurrent(following.save({ v: 1, requestId: open.requestId }));
    publish({ phase: "pending", payment: open });
    await checkStatus();
  }

  /** Once the checks after the checkout have ended, the history still tells how the payment did. */
  async function findOutcome(): Promise<void> {
    if (!state.catalog?.trackingAvailable) return;
    // Nobody asked, so nobody is told that it failed.
    await loadHistory({ force: true }).catch(() => undefined);
  }

  /** Learns what can be paid here, and how the account's payments stand. */
  async function openCounter(): Promise<void> {
    const reply = await whileCurrent(api.getMirvaloCatalog());
    if (reply.success !== true) throw new Error("تعذّر التحقق من خدمة شحن الرصيد.");
    const catalog = readCatalog(reply);
    if (catalog.mode === "test" || !catalog.canCredit) throw new Error("تعذّر تأكيد بيئة الدفع.");
    const nativeAvailable = await whileCurrent(native.available());
    publish({ catalog, nativeAvailable });
    publish({ phase: restingPhase() });
    if (!catalog.trackingAvailable) return;
    await checkStatus();
    await loadHistory();
  }

  return {
    following,
    history,
    state: () => state,
    publish,
    whileCurrent,
    run,
    formPhase,
    accept,
    askStatus,
    checkStatus,
    confirmReturned,
    loadHistory,
    openCounter,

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
      if (isPaymentFinal(state.payment)) return forgetOnceSeen().catch(() => undefined);
      const { confirmation } = followed.record;
      const delay = confirmationDelay(confirmation, now());
      if (confirmation && delay === null) await run(findOutcome);
      else if (delay) publish({});
      else if (delay === 0 || isAutomaticCheckDue(followed)) await run(checkStatus);
    },

    /** For a timer: goes on asking about the payments that were left for another one. */
    async checkOthers(): Promise<void> {
      if (!isCurrent() || !state.catalog?.trackingAvailable) return;
      await history.followUp(following.current()?.record.requestId);
      publish({});
    },

    /** What is being followed stays stored, for the next controller of the account. */
    close(): void {
      closed = true;
      session = null;
    },
  };
}
