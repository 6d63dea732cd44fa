import { publicMediaError } from "../../../../files/publicMediaError";
import { askWhichOrder } from "../../../../frame/askWhichOrder";
import { serverTime } from "../../../../lib/dates";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { openPaidAttempt, settlePaidAttempt, type OpenAttempt } from "../../../../services/paidAttempts";
import {
  hasFailed,
  isUncertain,
  refusalReason,
  replyText,
  type ReplyEnvelope,
  withRefusal,
} from "../../../../services/replies";
import { stableStringify } from "../../../../services/requests/canonicalJson";
import { wholeMoney } from "../../shared/wholeMoney";
import type { VideoToolId } from "../catalog/tools";
import { sameVideo } from "../request/payloads";
import type { AiVideoRequestState } from "../request/requestState";
import { validateAiVideoSubmission } from "../request/validation";
import { executeAiVideoGeneration, type MediaQuote } from "./executeAiVideoGeneration";
import type { createFollowing } from "./following";
import { beingSent, type VideoOrdersOwner, type VideoOrdersStore } from "./ordersState";
import { isVideoOpen, withServerWords, type AiVideoOrderRecord } from "./videoRecords";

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

const NOT_CREATED = "تعذر إنشاء الفيديو.";
const UNCONFIRMED = "لم تتأكد نتيجة الطلب. افحص حالته من المكتبة قبل أي طلب جديد.";

/** Places an order: its price is confirmed by the person, then it is sent once. */
export function createPlacing(
  store: VideoOrdersStore,
  { scope, library }: VideoOrdersOwner,
  {
    persistActiveOrder,
    selectOrder,
    clearActiveOrder,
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
    const problem = beingSent.has(scope)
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
    const likeOrder = sameVideo(submission.tool, submission.state);
    const open =
      (await openPaidAttempt(scope, likeOrder).catch(() => null)) ?? (await openInLibrary(likeOrder));
    const choice = open ? await askWhichOrder(scope, likeOrder, [open]) : "new";
    if (choice === "cancel" || !isStillHere()) return;
    if (!open || choice === "new") {
      await order(submission, open);
      return;
    }
    // The server knows the one whose outcome nobody has read, or knows that there is none.
    const earlier = { id: open.quote, orderId: open.quote, sameOrder: likeOrder };
    selectOrder(earlier);
    submission.onSent();
    await checkActiveOrder(earlier);
  }

  /** A like one that is still to end, however old. */
  async function openInLibrary(likeOrder: unknown): Promise<OpenAttempt | null> {
    const orders: readonly AiVideoOrderRecord[] = await library.reload();
    const isLike = ({ sameOrder }: AiVideoOrderRecord) =>
      stableStringify(sameOrder) === stableStringify(likeOrder);
    const open = orders.filter(isVideoOpen).find(isLike);
    if (!open) return null;
    const { id, createdAt, price } = open;
    return { id, quote: id, at: serverTime(createdAt), price: wholeMoney(price) };
  }

  /** `givenUp` is a like one in whose place the person wants this. */
  async function order(submission: Submission, givenUp: OpenAttempt | null): Promise<void> {
    const { tool, state, isStillMeant, onRefused } = submission;
    await executeAiVideoGeneration(tool, state, {
      scope,
      onRefused,
      async onSubmitted(record) {
        await library.rememberOrder(record);
        if (library.isCurrent()) selectOrder(record);
      },
      onUnsent: ({ id }) => library.remove(id),
      isCurrent: library.isCurrent,
      async onQuote(quote) {
        if (!isStillHere()) return false;
        if (isStillMeant() && !(await requestQuoteConsent(quote))) return false;
        // Also behind the question: a picture that was just picked may come there.
        if (!isStillMeant()) {
          showToast("تغيّر الطلب قبل تأكيده. اضغط إنشاء من جديد.");
          return false;
        }
        beingSent.add(scope);
        // Whatever becomes of this one, the film of an earlier customer must not stand there for it.
        clearActiveOrder();
        if (givenUp) await settlePaidAttempt(scope, sameVideo(tool, state), givenUp.id);
        return true;
      },
      async tell(placed, reply, attempt) {
        beingSent.delete(scope);
        await tell(submission, placed, reply, attempt !== undefined);
        return isStillHere();
      },
    }).finally(() => beingSent.delete(scope));
  }

  async function tell(
    { isStillMeant, onSent }: Submission,
    placed: AiVideoOrderRecord,
    reply: ReplyEnvelope,
    wasSent: boolean,
  ): Promise<void> {
    if (!wasSent) {
      showToast(replyText(reply, NOT_CREATED), "error");
    } else if (isUncertain(reply)) {
      const refusal = publicMediaError(refusalReason(reply), "");
      await library.remember({ ...placed, refusal }).catch(() => undefined);
      showToast(withRefusal(refusal, UNCONFIRMED), "warning");
    } else if (hasFailed(reply)) {
      const refused = { ...placed, isRefused: true, refusal: publicMediaError(replyText(reply, ""), "") };
      // Where this fails, a later check ends the order.
      await persistActiveOrder(refused)
        .then(() => refreshAiVideoOrder(refused))
        .catch(() => undefined);
      showToast(replyText(reply, NOT_CREATED), "error");
    } else {
      // It is paid, and stored as it was before that: what cannot be stored now comes with a check.
      await learn(placed, withServerWords(placed, reply), true).catch(() => undefined);
      if (isStillHere() && isStillMeant()) onSent();
      showToast("تم إرسال الطلب. يمكنك متابعة النتيجة من المكتبة.", "success");
    }
  }

  return { submitOrder, decideQuote };
}
