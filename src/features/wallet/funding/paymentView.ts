import { createActionRunner } from "../actionRunner";
import { confirmationDelay } from "./returnChecks";
import { followPayment } from "./followedPayment";
import { INITIAL_FUNDING_STATE, type FundingState } from "./fundingState";
import type { PaymentControllerOptions } from "./paymentController";
import { createPaymentHistory } from "./paymentHistory";
import { isPaymentFinal } from "./paymentRules";

const UNKNOWN_FAILURE = "تعذّر تأكيد الدفع الآن. يمكنك العودة لفحص الحالة؛ لن يُعاد إرسال الدفع تلقائيًا.";

export type PaymentView = ReturnType<typeof createPaymentView>;

/** What a screen shows of one account's top-ups, and the one action that runs at a time. */
export function createPaymentView(options: PaymentControllerOptions) {
  const { api, now = Date.now } = options;
  const following = followPayment(options.scope, options.storage);
  const history = createPaymentHistory({ api, now, whileCurrent, onCredit: options.onCredit });
  let state = INITIAL_FUNDING_STATE;
  let closed = false;

  const isCurrent = () => !closed && options.isCurrent();
  const run = createActionRunner({ isCurrent, change: publish, showFailure });

  function publish(changes: Partial<FundingState>): void {
    if (!isCurrent()) return;
    const record = following.current()?.record;
    const confirmation = record?.confirmation;
    const next = { ...state, ...changes };
    state = {
      ...next,
      ...history.shown(),
      requestedAmount: record?.amount ?? "",
      // A settled payment has no record any more, but it may still have begun on another phone.
      startedElsewhere: record ? record.amount === undefined : next.startedElsewhere && next.payment !== null,
      returnTracking: confirmation !== undefined,
      confirmationDelayMs: confirmationDelay(confirmation, now()),
    };
    options.publish(state);
  }

  /** Ends the action if the screen has closed or shows another account. The error is not shown. */
  async function whileCurrent<T>(work: Promise<T>): Promise<T> {
    const result = await work;
    if (!isCurrent()) throw new Error("PAYMENT_SCREEN_LEFT");
    return result;
  }

  function showFailure(error: unknown): void {
    const message = error instanceof Error ? error.message : "";
    publish({
      error: /^(تعذّر|أدخل)/.test(message) ? message : UNKNOWN_FAILURE,
      phase: restingPhase(),
    });
  }

  /** The phase of the screen between two actions. */
  function restingPhase(): FundingState["phase"] {
    if (following.current()) return "pending";
    if (isPaymentFinal(state.payment)) return "result";
    return formPhase();
  }

  /** Without a catalogue the amount form can only offer to ask for it again. */
  const formPhase = () => (state.catalog ? "ready" : "blocked");

  return {
    following,
    history,
    now,
    state: () => state,
    publish,
    isCurrent,
    whileCurrent,
    run,
    restingPhase,
    formPhase,
    close(): void {
      closed = true;
    },
  };
}
