import { publicMediaError } from "../../../../files/publicMediaError";
import { toldApart } from "../../../../frame/describeOrder";
import { ordersUnderWay } from "../../../../frame/ordersUnderWay";
import type { Outcome } from "../../../../frame/payOnce";
import { waitAtMost } from "../../../../lib/waitAtMost";
import { dismissKeyboard } from "../../../../platform/keyboard";
import type { OrderSummary } from "../../../../services/openOrders";
import { refusalReason, replyText, withRefusal } from "../../../../services/replies";
import type { VideoToolId } from "../catalog/tools";
import { REFUSAL_CHECK_MS } from "../../shared/orderReplies";
import type { AiVideoRequestState } from "../request/requestState";
import { validateAiVideoSubmission } from "../request/validation";
import { executeAiVideoGeneration, titleOf, type MediaQuote } from "./executeAiVideoGeneration";
import type { createVideoFollowing } from "./followVideos";
import { VIDEO_SERVICE, type VideoOrdersOwner, type VideoOrdersStore } from "./ordersState";
import { videoDescription } from "./videoDescription";
import {
  chooseVideo,
  resumeVideo,
  summaryOf,
  type AiVideoOrder,
  type VideoPaymentOptions,
} from "./videoPayment";
import { hasVideoFailed, isVideoOpen, type AiVideoOrderRecord } from "./videoRecords";

interface Submission {
  tool: VideoToolId;
  state: AiVideoRequestState;
  /** The form still has the same order. */
  isStillMeant: () => boolean;
  /** The order was sent and can be followed. */
  onSent: () => void;
  /** The server refused to make the video, so the catalogue may be out of date. */
  onRefused: () => void;
}

const NOT_CREATED = "تعذر إنشاء الفيديو.";
const UNCONFIRMED = "لم تتأكد نتيجة الطلب. افحص حالته من المكتبة قبل أي طلب جديد.";

/** The server hasn't named the price yet. */
const enteredVideo = ({ tool, state }: Submission): OrderSummary => ({
  ...summaryOf({ title: titleOf(tool, state), ordered: videoDescription(tool, state) }),
  price: "",
});

/** Places an order: the agent confirms its price, then it is sent once. */
export function createVideoPlacing(
  store: VideoOrdersStore,
  { scope, library }: VideoOrdersOwner,
  {
    persistActiveOrder,
    reopen,
    selectOrder,
    clearActiveOrder,
    takeReply,
    showState,
    refreshAiVideoOrder,
    checkActiveOrder,
  }: ReturnType<typeof createVideoFollowing>,
) {
  const { update, showToast, runAlone } = store;
  const isStillHere = store.capture();
  let answer: ((isAccepted: boolean) => void) | null = null;

  /** Only the newest question is shown. An earlier one is answered with no. */
  function requestQuoteConsent(quote: MediaQuote): Promise<boolean> {
    decideQuote(false);
    return new Promise((resolve) => {
      answer = resolve;
      update({ quoteConsent: quote });
    });
  }

  function decideQuote(isAccepted: boolean): void {
    const resolve = answer;
    answer = null;
    update({ quoteConsent: null });
    resolve?.(isAccepted);
  }

  async function submitOrder(submission: Submission): Promise<void> {
    if (store.snapshot().submitting) return;
    const isBeingSent = ordersUnderWay(scope, VIDEO_SERVICE).length > 0;
    const problem = isBeingSent
      ? "يوجد طلب فيديو قيد الإرسال. انتظر حتى يظهر في المكتبة."
      : validateAiVideoSubmission(submission.tool, submission.state);
    if (problem) {
      showToast(problem, "warning");
      return;
    }
    dismissKeyboard();
    await runAlone("submitting", () => submit(submission), NOT_CREATED);
  }

  async function submit(submission: Submission): Promise<void> {
    const known: readonly AiVideoOrderRecord[] = await library.reload();
    const choice = await chooseVideo(scope, enteredVideo(submission), known);
    if (choice === "cancel" || !isStillHere()) return;
    if (choice === "new") {
      await order(submission);
    } else if (choice.isPending) {
      const record =
        known.find(({ idempotencyKey }) => idempotencyKey === choice.id) ?? choice.request.record;
      selectOrder(record);
      submission.onSent();
      await checkActiveOrder(record);
    } else {
      clearActiveOrder();
      await resumeVideo(choice, paymentOf(submission));
    }
  }

  async function order(submission: Submission): Promise<void> {
    const { tool, state, isStillMeant, onRefused } = submission;
    await executeAiVideoGeneration(tool, state, {
      ...paymentOf(submission),
      wait: store.wait,
      onRefused,
      async onSubmitted(record) {
        await library.rememberOrder(record);
        if (library.isCurrent()) selectOrder(record);
      },
      onUnsent: ({ id }) => library.remove(id),
      async onQuote(quote) {
        if (!isStillHere()) return false;
        if (isStillMeant() && !(await requestQuoteConsent(quote))) return false;
        // Checked again after the question: a picture that was being prepared may have been added to the form
        // meanwhile.
        if (!isStillMeant()) {
          showToast("تغيّر الطلب قبل تأكيده. اضغط زر الإنشاء مرة أخرى.");
          return false;
        }
        // Otherwise an earlier customer's video would be shown as the result of this order.
        clearActiveOrder();
        return true;
      },
    });
  }

  const paymentOf = (submission: Submission): VideoPaymentOptions => ({
    scope,
    isCurrent: library.isCurrent,
    reopen,
    async show(outcome) {
      await showOutcome(submission, outcome);
      return isStillHere();
    },
  });

  async function showOutcome(submission: Submission, outcome: Outcome<AiVideoOrder>): Promise<void> {
    const { isStillMeant, onSent } = submission;
    if (outcome.kind === "unsent") {
      showToast(outcome.reason, "error", NOT_CREATED);
      return;
    }
    const { kind, reply, order, isResumed } = outcome;
    const { record } = order.request;
    const isInForm = !isResumed && isStillMeant();
    const name = isInForm ? "" : toldApart(order.summary, [enteredVideo(submission)]).what;
    const showSent = (placed = record) => {
      if (isStillHere() && isStillMeant()) onSent();
      // A resumed order may have ended long ago.
      if (!isVideoOpen(placed)) showState(placed, name);
      else showToast("تم إرسال الطلب. يمكنك متابعة النتيجة من المكتبة.", "success", undefined, name);
    };
    switch (kind) {
      case "done":
      case "pending":
        // The order is paid, and was stored before. If the reply can't be stored now, a check gets the order's state
        // again.
        showSent(await takeReply(reply, record).catch(() => undefined));
        return;
      case "open": {
        const refusal = publicMediaError(refusalReason(reply), "");
        await library.remember({ ...record, refusal }).catch(() => undefined);
        if (isResumed) selectOrder(record);
        showToast(withRefusal(refusal, UNCONFIRMED), "warning", undefined, name);
        return;
      }
      case "refused": {
        const refused = { ...record, isRefused: true, refusal: publicMediaError(replyText(reply, ""), "") };
        // If this fails, a later check closes the order.
        const checking = persistActiveOrder(refused).then(() => refreshAiVideoOrder(refused));
        const state = await waitAtMost(REFUSAL_CHECK_MS, checking);
        // The refused request can be a copy of one that was carried out. Then its reason isn't shown, as the agent
        // would pay again.
        if (state && !hasVideoFailed(state)) showSent(state);
        else showToast(replyText(reply, NOT_CREATED), "error", NOT_CREATED, name);
      }
    }
  }

  return { submitOrder, decideQuote };
}
