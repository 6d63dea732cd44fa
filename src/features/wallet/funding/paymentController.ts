import { isFresh } from "../../../lib/dates";
import type { AccountScope } from "../../../services/session/accountScope";
import { paymentInput } from "./amount";
import { startConfirmation } from "./returnChecks";
import type { PaymentStorage } from "./followedPayment";
import type { FundingState } from "./fundingState";
import type { ScopedMirvaloApi } from "./mirvaloGateway";
import { createPaymentProgress } from "./paymentProgress";
import { isPaymentFinal } from "./paymentRules";
import { createPaymentView } from "./paymentView";
import { isRequestId } from "./pendingRecord";
import { initialPaymentRejection } from "./refusals";
import type { CheckoutSession, FundingPayment } from "./serverRecords";

export interface PaymentControllerOptions {
  api: ScopedMirvaloApi;
  storage: PaymentStorage;
  scope: AccountScope;
  /** The account may top up. */
  eligible?: boolean;
  /** The screen still shows this account. */
  isCurrent: () => boolean;
  /** Returns 40 hexadecimal digits from a secure random source. */
  randomId: () => Promise<string>;
  /** Resolves as soon as the app is in front. */
  untilInFront: () => Promise<void>;
  /** Resolves once the app was in front long enough for the agent to read an outcome that has just appeared. */
  untilRead: () => Promise<void>;
  /** Asks before a payment that another phone began is cancelled or paid here. */
  mayTakeOver: (action: "cancel" | "pay") => Promise<boolean>;
  native: {
    available: () => Promise<boolean>;
    present: (session: CheckoutSession) => Promise<void>;
    /** A checkout that was opened can still be paid after its return. */
    staysOpen: () => boolean;
  };
  publish: (state: FundingState) => void;
  /** Called once for each new credit, or once for several that are found together. */
  onCredit?: (payment: FundingPayment) => void;
  now?: () => number;
}

export type PaymentController = ReturnType<typeof createPaymentController>;

const MANUAL_CHECK_PAUSE_MS = 15_000;
const NO_PAGE = "تعذّر فتح صفحة الدفع مجددًا. تحقّق من حالة الدفع.";

/**
 * Takes one account's top-up from the request to its settlement. The request's id is stored before anything is sent.
 * After a lost reply the request isn't repeated automatically. Only the user repeats it, with the same id.
 */
export function createPaymentController(options: PaymentControllerOptions) {
  const { api, native, eligible = false } = options;
  const view = createPaymentView(options);
  const { following, history, now, state, publish, whileCurrent, run, formPhase } = view;
  const progress = createPaymentProgress(view, options);
  const { accept, askStatus, checkStatus, loadHistory, loadCatalogAndPayments } = progress;
  /** When the user last checked a payment, by its request id. */
  const manualChecks = new Map<string, number>();

  const wasJustChecked = (requestId: string) =>
    isFresh(manualChecks.get(requestId) ?? 0, MANUAL_CHECK_PAUSE_MS, now());

  /** Checks a payment at most once per pause, however often the user presses. A failed check doesn't count. */
  async function checkByHand(requestId: string, check: () => Promise<void>): Promise<void> {
    if (wasJustChecked(requestId)) return;
    manualChecks.set(requestId, now());
    try {
      await check();
    } catch (error) {
      manualChecks.delete(requestId);
      throw error;
    }
  }

  /** Opens the waiting checkout, and then looks for the outcome. */
  async function presentCheckout(): Promise<void> {
    // Android opens no page for an app in the background.
    await whileCurrent(options.untilInFront());
    const record = following.current()?.record;
    const checkout = progress.takeSession();
    if (!checkout || !record) return;
    const presented = { ...record, presented: true, confirmation: undefined } as const;
    await whileCurrent(following.save(presented));
    publish({ canResume: false });
    // However the checkout ended, only the server knows whether anything was paid.
    await whileCurrent(native.present(checkout).catch(() => undefined));
    await whileCurrent(following.save({ ...presented, confirmation: startConfirmation(now()) }));
    publish({ canResume: progress.canResume(state().payment) });
    await progress.confirmReturned();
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

  function canStart(): boolean {
    const { catalog, nativeAvailable } = state();
    return eligible && catalog?.available === true && nativeAvailable;
  }

  return {
    load: () =>
      run(async () => {
        await whileCurrent(following.restore());
        const followed = following.current();
        if (followed?.payment) {
          const { payment } = followed;
          publish({ payment, canResume: progress.canResume(payment) });
        }
        await progress.openConfirmation();
        await loadCatalogAndPayments();
      }),

    /** Starts a top-up and opens its checkout. */
    create: (amountText: string) =>
      run(async () => {
        const { catalog } = state();
        if (!canStart() || !catalog || following.current()) return;
        const amount = paymentInput(amountText, catalog);
        const requestId = await whileCurrent(options.randomId());
        if (following.current()) return;
        if (!isRequestId(requestId)) throw new Error("تعذّر إنشاء مرجع آمن للدفع.");
        await whileCurrent(following.save({ v: 1, requestId, amount }));
        publish({ phase: "pending", payment: null });
        await sendRequest(requestId, amount);
        await presentCheckout();
      }),

    async verify(): Promise<void> {
      const requestId = following.current()?.record.requestId;
      // The result of the last check is still valid and must stay on the screen.
      if (requestId && wasJustChecked(requestId) && state().catalog) return;
      await run(async () => {
        if (requestId) await checkByHand(requestId, () => askStatus({ requestId, verify: true }));
        // Without the catalogue the payment can't be continued.
        if (!state().catalog) await loadCatalogAndPayments();
      });
    },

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

    /** Repeats a request that never reached the server. */
    recoverRequest: () =>
      run(async () => {
        const record = following.current()?.record;
        if (!record?.amount || !state().canRecoverRequest || !canStart()) return;
        await sendRequest(record.requestId, record.amount);
      }),

    /** Opens the waiting checkout, or reopens a page that may have been closed unpaid. */
    resume: () =>
      run(async () => {
        if (state().startedElsewhere && !(await whileCurrent(options.mayTakeOver("pay")))) return;
        await checkStatus();
        const requestId = following.current()?.record.requestId;
        if (requestId && !progress.hasSession()) await askStatus({ requestId });
        if (following.current() && !progress.hasSession()) throw new Error(NO_PAGE);
        if (state().nativeAvailable && eligible) await presentCheckout();
      }),

    more: () =>
      run(async () => {
        const { nextBefore } = state();
        if (nextBefore) await loadHistory({ before: nextBefore });
      }),

    refresh: () =>
      run(async () => {
        if (state().catalog?.trackingAvailable) await loadHistory({ force: true });
      }),

    /** Goes back to the amount form. Closes an open payment on the server first; if that fails, it stays on the card. */
    async newPayment(): Promise<void> {
      const followed = following.current();
      if (!followed) {
        if (!state().busy) publish({ payment: null, phase: formPhase(), error: "" });
        return;
      }
      await run(async () => {
        const { requestId } = followed.record;
        const { payment, startedElsewhere } = state();
        if (payment && !payment.checkoutClosed) {
          if (startedElsewhere && !(await whileCurrent(options.mayTakeOver("cancel")))) return;
          await accept(await whileCurrent(api.dismissMirvaloPayment({ requestId })));
        }
        if (isPaymentFinal(state().payment) || !state().payment?.checkoutClosed) return;
        await whileCurrent(following.forget());
        progress.takeSession();
        publish({ payment: null, phase: formPhase(), canRecoverRequest: false, canResume: false });
      });
    },

    check: progress.check,
    checkOthers: progress.checkOthers,

    /** An open payment stays stored for the next controller of the account. */
    close(): void {
      progress.takeSession();
      view.close();
    },
  };
}
