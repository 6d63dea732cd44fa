import { isFresh } from "../../../lib/dates";
import type { ReplyEnvelope } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
import { createToldActions } from "../toldActions";
import { paymentInput } from "./amount";
import {
  confirmationDelay,
  consumeConfirmation,
  postponeConfirmation,
  startConfirmation,
} from "./confirmation";
import { followPayment, type FollowedPayment, type PaymentStorage } from "./followedPayment";
import { INITIAL_FUNDING_STATE, type FundingState } from "./fundingState";
import type { ScopedMirvaloApi } from "./mirvaloGateway";
import { createPaymentHistory } from "./paymentHistory";
import { automaticPaymentCheckAllowed, isPaymentFinal, retryDelayMs, verifiedPayment } from "./paymentRules";
import { isRequestId } from "./pendingRecord";
import { initialPaymentRejection } from "./refusals";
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

export type PaymentController = ReturnType<typeof createPaymentController>;

const MANUAL_CHECK_PAUSE_MS = 15_000;
const UNKNOWN_FAILURE = "تعذّر تأكيد الدفع الآن. يمكنك العودة لفحص الحالة؛ لن يُعاد إرسال الدفع تلقائيًا.";
const REQUEST_UNKNOWN = "لم يظهر الطلب في السجل بعد. يمكنك استعادة الطلب نفسه دون إنشاء مرجع دفع آخر.";

/**
 * Takes one account's top-up from the request to its settlement. The request's id is stored before anything is sent,
 * and a lost reply is never answered by sending again: only the user repeats a request, under the same id.
 */
export function createPaymentController(options: PaymentControllerOptions) {
  const { api, native, eligible = false, now = Date.now } = options;
  const following = followPayment(options.scope, options.storage);
  const history = createPaymentHistory({ api, now, whileCurrent, onCredit: options.onCredit });
  /** When the person last asked about a payment, by its request id. */
  const manualChecks = new Map<string, number>();
  let state = INITIAL_FUNDING_STATE;
  let closed = false;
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

  /** Once in a while for each payment, however often the person presses; a check that failed doesn't count. */
  async function checkByHand(requestId: string, check: () => Promise<void>): Promise<void> {
    if (isFresh(manualChecks.get(requestId) ?? 0, MANUAL_CHECK_PAUSE_MS, now())) return;
    manualChecks.set(requestId, now());
    try {
      await check();
    } catch (error) {
      manualChecks.delete(requestId);
      throw error;
    }
  }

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

  /** Opens the waiting checkout, at most once, and then looks for the outcome. */
  async function presentCheckout(): Promise<void> {
    const record = following.current()?.record;
    const checkout = session;
    if (!checkout || !record) return;
    session = null;
    const presented = { ...record, presented: true } as const;
    await whileCurrent(following.save(presented));
    publish({ canResume: false });
    // However the checkout ended, only the server knows whether anything was paid.
    await whileCurrent(native.present(checkout).catch(() => undefined));
    if (!presented.confirmation) {
      await whileCurrent(following.save({ ...presented, confirmation: startConfirmation(now()) }));
    }
    await confirmReturned();
  }

  /** Sends the stored request, for the first time or again: the server knows it by its id. */
  async function sendRequest(requestId: string, amount: string): Promise<void> {
    const sending = api.createMirvaloPayment({ requestId, amount });
    const reply = await whileCurrent(sending.catch(() => null));
    if (!reply) return checkStatus();
    const { success, code, reason } = reply;
    if (success === false && code === "PAYMENT_ALREADY_PENDING") return followOpenPayment();
    const refusal = success === false ? initialPaymentRejection(code, reason) : null;
    if (!refusal) return accept(reply);

    await whileCurrent(following.forget());
    const isCatalogOutdated = code === "PAYMENT_UNAVAILABLE" || code === "PAYMENT_REGION_UNAVAILABLE";
    if (isCatalogOutdated) api.invalidateMirvaloCatalog();
    publish({ phase: "ready", payment: null, canRecoverRequest: false, error: refusal });
  }

  /** The server refused a request because of another open payment, which takes its place. */
  async function followOpenPayment(): Promise<void> {
    // A remembered page may be older than that payment.
    api.invalidateMirvaloHistory();
    await history.load().catch(() => undefined);
    const open = history.firstOpen();
    await whileCurrent(following.forget());
    if (!open) {
      publish({ payment: null, canRecoverRequest: false });
      throw new Error("تعذّر العثور على الطلب الجاري. تحقّق من سجل الدفع.");
    }
    await whileCurrent(following.save({ v: 1, requestId: open.requestId }));
    await accept({ success: true, payment: open });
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

  const canStart = () => eligible && state.catalog?.available === true && state.nativeAvailable;

  return {
    load: () =>
      run(async () => {
        await whileCurrent(following.restore());
        const followed = following.current();
        if (followed?.payment) publish({ payment: followed.payment });
        if (followed?.record.presented && !followed.record.confirmation) {
          // The app ended while the checkout was open.
          await whileCurrent(following.save({ ...followed.record, confirmation: startConfirmation(now()) }));
        }
        await openCounter();
      }),

    /** Starts a top-up and opens its checkout. */
    create: (amountText: string) =>
      run(async () => {
        if (!canStart() || !state.catalog || following.current()) return;
        const amount = paymentInput(amountText, state.catalog);
        const requestId = await whileCurrent(options.randomId());
        if (following.current()) return;
        if (!isRequestId(requestId)) throw new Error("تعذّر إنشاء مرجع آمن للدفع.");
        await whileCurrent(following.save({ v: 1, requestId, amount }));
        publish({ phase: "pending", payment: null });
        await sendRequest(requestId, amount);
        await presentCheckout();
      }),

    /** For timers and the return to the foreground. */
    async check(): Promise<void> {
      const followed = following.current();
      if (!followed) return;
      if (isPaymentFinal(state.payment)) return forgetOnceSeen().catch(() => undefined);
      const delay = confirmationDelay(followed.record.confirmation, now());
      if (followed.record.confirmation && delay !== 0) publish({});
      else if (delay === 0 || isAutomaticCheckDue(followed)) await run(checkStatus);
    },

    /** For a timer: goes on asking about the payments that were left for another one. */
    async checkOthers(): Promise<void> {
      if (!isCurrent() || !state.catalog?.trackingAvailable) return;
      await history.followUp(following.current()?.record.requestId);
      publish({});
    },

    verify: () =>
      run(async () => {
        const requestId = following.current()?.record.requestId;
        if (requestId) await checkByHand(requestId, () => askStatus({ requestId, verify: true }));
        // Without it nothing else can be done about the payment.
        if (!state.catalog) await openCounter();
      }),

    /** Asks about any payment of the history. */
    verifyHistory: (requestId: string) =>
      run(async () => {
        const row = history.find((payment) => payment.requestId === requestId);
        if (!row || isPaymentFinal(row)) return;
        await checkByHand(requestId, async () => {
          const isFollowed = following.current()?.record.requestId === requestId;
          if (isFollowed) await askStatus({ requestId, verify: true });
          else if (!(await history.ask(requestId))) throw new Error("تعذّر العثور على مرجع الدفع.");
        });
      }),

    /** Sends the request again that the server never got. */
    recoverRequest: () =>
      run(async () => {
        const record = following.current()?.record;
        if (!record?.amount || !state.canRecoverRequest || !canStart()) return;
        await sendRequest(record.requestId, record.amount);
      }),

    /** Opens the checkout that is still waiting. */
    resume: () =>
      run(async () => {
        await checkStatus();
        if (state.nativeAvailable && eligible) await presentCheckout();
      }),

    more: () =>
      run(async () => {
        if (state.nextBefore) await loadHistory({ before: state.nextBefore });
      }),

    refresh: () =>
      run(async () => {
        if (state.catalog?.trackingAvailable) await loadHistory({ force: true });
      }),

    /** Leaves the payment on the card, as far as it can be left, for the amount form. */
    async newPayment(): Promise<void> {
      const followed = following.current();
      if (!followed) {
        if (!state.busy) publish({ payment: null, phase: formPhase(), error: "" });
        return;
      }
      await run(async () => {
        const { requestId } = followed.record;
        if (state.payment && !state.payment.checkoutClosed) {
          if (state.startedElsewhere && !(await whileCurrent(options.mayCancelElsewhere()))) return;
          await accept(await whileCurrent(api.dismissMirvaloPayment({ requestId })));
        }
        if (isPaymentFinal(state.payment) || !state.payment?.checkoutClosed) return;
        await whileCurrent(following.forget());
        session = null;
        publish({ payment: null, phase: formPhase(), canRecoverRequest: false, canResume: false });
      });
    },

    /** What is being followed stays stored, for the next controller of the account. */
    close(): void {
      closed = true;
      session = null;
    },
  };
}
