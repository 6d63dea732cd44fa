import { mayPay } from "../../../../frame/mayPay";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { openPaidAttempt } from "../../../../services/paidAttempts";
import { hasFailed, isUncertain, replyText } from "../../../../services/replies";
import type { VideoToolId } from "../catalog/tools";
import { sameVideo } from "../request/payloads";
import type { AiVideoRequestState } from "../request/requestState";
import { validateAiVideoSubmission } from "../request/validation";
import { executeAiVideoGeneration, type MediaQuote } from "./executeAiVideoGeneration";
import type { createFollowing } from "./following";
import { isBeingSent, setBeingSent, type VideoOrdersOwner, type VideoOrdersStore } from "./ordersState";
import { withServerWords } from "./videoRecords";

interface Submission {
  tool: VideoToolId;
  state: AiVideoRequestState;
  /** The person still has before them what they pressed for. */
  isStillMeant: () => boolean;
  /** The order is on its way and can be followed. */
  onSent: () => void;
  /** The server refused to make it: what is offered may be out of date. */
  onRefused: () => void;
}

const UNCONFIRMED = "لم تتأكد نتيجة الطلب. افحص حالته من المكتبة قبل أي طلب جديد.";

/** Places an order: its price is confirmed by the person, then it is sent once. */
export function createPlacing(
  store: VideoOrdersStore,
  { scope, library, syncUserInfo }: VideoOrdersOwner,
  {
    persistActiveOrder,
    selectOrder,
    learn,
    refreshAiVideoOrder,
    checkActiveOrder,
  }: ReturnType<typeof createFollowing>,
) {
  const { update, showToast, runAlone } = store;
  const isStillHere = store.capture();
  let answer: ((isAccepted: boolean) => void) | null = null;

  /** The newest question is the one that is shown; one before it is answered no. */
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
    const problem = isBeingSent(scope)
      ? "يوجد طلب فيديو قيد الإرسال. انتظر حتى يظهر في المكتبة."
      : validateAiVideoSubmission(submission.tool, submission.state);
    if (problem) {
      showToast(problem, "warning");
      return;
    }
    dismissKeyboard();
    await runAlone("submitting", () => submit(submission), "تعذر إنشاء الفيديو.");
  }

  async function submit(submission: Submission): Promise<void> {
    const likeOrder = sameVideo(submission.tool, submission.state);
    if (!(await mayPay(scope, likeOrder)) || !isStillHere()) return;
    const open = await openPaidAttempt(scope, likeOrder).catch(() => null);
    if (!open) return order(submission);
    // The person means the one whose outcome nobody has seen: the server knows it, or knows that there is none.
    const earlier = { id: open.quote, orderId: open.quote, sameOrder: likeOrder };
    selectOrder(earlier);
    submission.onSent();
    await checkActiveOrder(earlier);
  }

  async function order({ tool, state, isStillMeant, onSent, onRefused }: Submission): Promise<void> {
    const sent = await executeAiVideoGeneration(tool, state, {
      scope,
      onRefused,
      async onSubmitted(record) {
        await library.rememberOrder(record);
        if (library.isCurrent()) selectOrder(record);
      },
      isCurrent: library.isCurrent,
      async onQuote(quote) {
        if (!isStillHere()) return false;
        if (!isStillMeant()) {
          showToast("تغيّر الطلب قبل وصول سعره. اضغط إنشاء من جديد.");
          return false;
        }
        const isAccepted = await requestQuoteConsent(quote);
        if (isAccepted) setBeingSent(scope, true);
        return isAccepted;
      },
    }).finally(() => setBeingSent(scope, false));
    if (!sent) return;

    const { order: placed, reply, markSeen } = sent;
    void syncUserInfo(true);
    if (isUncertain(reply)) {
      showToast(UNCONFIRMED, "warning");
      return;
    }
    if (hasFailed(reply)) {
      const refused = { ...placed, isRefused: true };
      // Where this fails, a later check ends the order.
      await persistActiveOrder(refused)
        .then(() => refreshAiVideoOrder(refused))
        .catch(() => undefined);
      await markSeen();
      throw new Error(replyText(reply, "تعذر إنشاء الفيديو."));
    }
    // It is paid, and stored as it was before that: what cannot be stored now comes with a check.
    await learn(placed, withServerWords(placed, reply), true).catch(() => undefined);
    await markSeen();
    if (!isStillHere()) return;
    if (isStillMeant()) onSent();
    showToast("تم إرسال الطلب. يمكنك متابعة النتيجة من المكتبة.", "success");
  }

  return { submitOrder, decideQuote };
}
