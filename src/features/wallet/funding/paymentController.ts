import type { ReplyEnvelope } from "../../../services/replies";
import type { AccountScope } from "../../../services/session/accountScope";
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
import {
  automaticPaymentCheckAllowed,
  isCredited,
  isOpenPayment,
  isPaymentFinal,
  isTestPayment,
  retryDelayMs,
  uniquePayments,
  verifiedPayment,
} from "./paymentRules";
import { isRequestId } from "./pendingRecord";
import { initialPaymentRejection } from "./refusals";
import {
  readCatalog,
  readHistoryPage,
  readSession,
  type CheckoutSession,
  type FundingPayment,
} from "./serverRecords";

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

/** The references of the payments whose credit this run of the app knows of. */
const knownCredits = new Set<string>();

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
  const manualCheckAllowedAt = new Map<string, number>();
  let state = INITIAL_FUNDING_STATE;
  let running = false;
  let closed = false;
  let session: CheckoutSession | null = null;

  const isCurrent = () => !closed && options.isCurrent();

  function publish(changes: Partial<FundingState>): void {
    if (!isCurrent()) return;
    const confirmation = following.current()?.record.confirmation;
    state = {
      ...state,
      ...changes,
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

  /** One action at a time; a call that comes meanwhile is ignored. Never fails. */
  async function run(action: () => Promise<void>): Promise<void> {
    if (running || !isCurrent()) return;
    running = true;
    publish({ busy: true, error: "" });
    try {
      await action();
    } catch (error) {
      const message = error instanceof Error ? error.message : "";
      publish({
        error: /^(تعذّر|أدخل)/.test(message) ? message : UNKNOWN_FAILURE,
        phase: phaseAfterFailure(),
      });
    } finally {
      running = false;
      publish({ busy: false });
    }
  }

  function phaseAfterFailure(): FundingState["phase"] {
    if (following.current()) return "pending";
    if (isPaymentFinal(state.payment)) return "result";
    return formPhase();
  }

  /** Without a catalogue the amount form can only offer to ask for it again. */
  const formPhase = () => (state.catalog ? "ready" : "blocked");

  function allowManualCheck(requestId: string): boolean {
    if (now() < (manualCheckAllowedAt.get(requestId) ?? 0)) return false;
    manualCheckAllowedAt.set(requestId, now() + MANUAL_CHECK_PAUSE_MS);
    return true;
  }

  const isAutomaticCheckDue = ({ nextCheckAt }: FollowedPayment) =>
    now() >= nextCheckAt && automaticPaymentCheckAllowed(state.payment, now());

  function reportCredits(payments: readonly FundingPayment[]): void {
    const credited = payments.filter(
      (payment) => isCredited(payment) && !knownCredits.has(payment.reference),
    );
    credited.forEach(({ reference }) => knownCredits.add(reference));
    if (credited[0]) options.onCredit?.(credited[0]);
  }

  const withFirst = (payment: FundingPayment) => [
    payment,
    ...state.history.filter(({ reference }) => reference !== payment.reference),
  ];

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
    api.rememberMirvaloPayment(payment);
    if (!isFinal) following.note(payment, now() + retryDelayMs(payment));
    const checkout = readSession(reply.session);
    if (checkout && checkout.environment !== "prod") throw new Error("تعذّر تأكيد بيئة الدفع.");
    session = isFinal ? null : checkout;
    publish({
      payment,
      canRecoverRequest: false,
      canResume: session !== null && !record?.presented,
      phase: isFinal ? "result" : "pending",
      history: withFirst(payment),
    });
    if (!isFinal) return;
    reportCredits([payment]);
    await whileCurrent(following.forget());
  }

  async function checkStatus({ manual = false } = {}): Promise<void> {
    const followed = following.current();
    if (!followed) return;
    const { requestId, confirmation } = followed.record;
    if (!manual && confirmation) return confirmReturned();
    if (!(manual ? allowManualCheck(requestId) : isAutomaticCheckDue(followed))) return;
    const body = manual ? { requestId, verify: true } : { requestId };
    await accept(await whileCurrent(api.getMirvaloPaymentStatus(body)));
  }

  /** Makes the check that is due after the checkout's return. */
  async function confirmReturned(): Promise<void> {
    const record = following.current()?.record;
    if (!record?.confirmation || confirmationDelay(record.confirmation, now()) !== 0) return;
    // Counted first, so that it counts even when the app ends before the reply.
    const confirmation = consumeConfirmation(record.confirmation, now());
    await whileCurrent(following.save({ ...record, confirmation }));

    const { requestId } = record;
    const returned = state.payment?.checkoutClosed ? {} : { checkoutReturned: true };
    await accept(await whileCurrent(api.getMirvaloPaymentStatus({ requestId, verify: true, ...returned })));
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
    const reply = await whileCurrent(api.getMirvaloPayments().catch(() => null));
    const open = reply && readHistoryPage(reply)?.payments.find(isOpenPayment);
    await whileCurrent(following.forget());
    if (!open) {
      publish({ payment: null, canRecoverRequest: false });
      throw new Error("تعذّر العثور على الطلب الجاري. تحقّق من سجل الدفع.");
    }
    await whileCurrent(following.save({ v: 1, requestId: open.requestId }));
    await accept({ success: true, payment: open });
  }

  async function loadHistory({ before, force = false }: { before?: string | number; force?: boolean } = {}) {
    const reply = await whileCurrent(api.getMirvaloPayments({ before }, { force }));
    const page = readHistoryPage(reply);
    if (!page) throw new Error("تعذّر تحميل سجل الدفع.");
    const rows = uniquePayments(before ? [...state.history, ...page.payments] : page.payments);
    if (rows.some(isTestPayment)) throw new Error("تعذّر مطابقة وضع سجل الدفع.");

    // After a restart the card is still empty, and only the request's id tells which row is meant.
    const followedId = following.current()?.record.requestId;
    const isFollowed = ({ reference, requestId }: FundingPayment) =>
      reference === state.payment?.reference || (followedId !== undefined && requestId === followedId);
    const listed = rows.find(isFollowed);
    const isSettledSince = (row: FundingPayment) => isPaymentFinal(row) && !isPaymentFinal(state.payment);
    if (listed && (!state.payment || isSettledSince(listed)))
      await accept({ success: true, payment: listed });
    publish({ history: withCardPayment(rows, state.payment), nextBefore: page.nextBefore });
    reportCredits(rows);

    const open = rows.find(isOpenPayment);
    if (!open || following.current() || isPaymentFinal(state.payment)) return;
    await whileCurrent(following.save({ v: 1, requestId: open.requestId }));
    publish({ phase: "pending", payment: open });
    await checkStatus();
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

        const reply = await whileCurrent(api.getMirvaloCatalog());
        if (reply.success !== true) throw new Error("تعذّر التحقق من خدمة شحن الرصيد.");
        const catalog = readCatalog(reply);
        if (catalog.mode === "test" || !catalog.canCredit) throw new Error("تعذّر تأكيد بيئة الدفع.");
        const nativeAvailable = await whileCurrent(native.available());
        publish({ catalog, nativeAvailable, phase: following.current() ? "pending" : "ready" });
        if (!catalog.trackingAvailable) return;
        await checkStatus();
        await loadHistory();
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
      const delay = confirmationDelay(followed.record.confirmation, now());
      if (followed.record.confirmation && delay !== 0) publish({});
      else if (delay === 0 || isAutomaticCheckDue(followed)) await run(checkStatus);
    },

    verify: () => run(() => checkStatus({ manual: true })),

    /** Asks about any payment of the history. */
    verifyHistory: (requestId: string) =>
      run(async () => {
        const row = state.history.find((payment) => payment.requestId === requestId);
        if (!row || isPaymentFinal(row) || !allowManualCheck(requestId)) return;
        const reply = await whileCurrent(api.getMirvaloPaymentStatus({ requestId, verify: true }));
        const payment = verifiedPayment(reply, requestId);
        if (!payment) throw new Error("تعذّر العثور على مرجع الدفع.");
        if (following.current()?.record.requestId === requestId) return accept(reply);
        api.rememberMirvaloPayment(payment);
        publish({ history: withFirst(payment) });
        reportCredits([payment]);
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
        if (!running) publish({ payment: null, phase: formPhase(), error: "" });
        return;
      }
      await run(async () => {
        const { requestId } = followed.record;
        if (state.payment && !state.payment.checkoutClosed) {
          await accept(await whileCurrent(api.dismissMirvaloPayment({ requestId })));
        }
        if (!following.current() || !state.payment?.checkoutClosed) return;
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

function withCardPayment(rows: FundingPayment[], card: FundingPayment | null): FundingPayment[] {
  if (!card) return rows;
  const isListed = rows.some(({ reference }) => reference === card.reference);
  return isListed ? rows.map((row) => (row.reference === card.reference ? card : row)) : [card, ...rows];
}
