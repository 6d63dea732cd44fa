import { payOnce, type Attempt } from "../../../../frame/payOnce";
import { serverTime } from "../../../../lib/dates";
import { API } from "../../../../services/api";
import {
  isDone,
  isUncertain,
  refusalReason,
  replyData,
  type ReplyEnvelope,
  replyText,
  withRefusal,
} from "../../../../services/replies";
import { isPersistentAccountScope } from "../../../../services/session/accountScope";
import { invalidateMusicDiscovery } from "../../../ai/shared/discovery/musicDiscovery";
import { hasAssistantEnded, isAssistantUnresolved, isSameLyrics } from "../../engine";
import { type AssistantQuote, hasRunOut, orderIdOf, quotePriceText } from "../request/assistantQuote";
import type { AssistantStore } from "./assistantStore";
import type { createFollowing } from "./following";
import type { createMissingOrders } from "./missingOrders";
import { referencesIn, sameOrder, type SentOrder, storeReference } from "./orderReference";
import type { createReading } from "./reading";

const UNCONFIRMED = "تعذّر تأكيد النتيجة. افحص حالة الطلب قبل إنشاء طلب آخر.";

/** The server says that it has reserved no money for the order, so that there is none. */
const hasNoReservation = ({ reservationCreated, code }: ReplyEnvelope) =>
  reservationCreated === false || code === "BODY_TOO_LARGE";

/** Of an order that was sent before, a plain refusal may speak about the repetition alone. */
const wasRefused = (reply: ReplyEnvelope) =>
  hasNoReservation(reply) || !(isDone(reply) || isUncertain(reply) || reply.resumedAttempt);

/** The server has taken the order and is still at work on it, or at its review. */
const isStillOpen = (reply: ReplyEnvelope) => isDone(reply) && !hasAssistantEnded(replyData(reply, ["data"]));

/** Places the order for a price that the person has confirmed. */
export function createPlacing(
  store: AssistantStore,
  following: ReturnType<typeof createFollowing>,
  missing: ReturnType<typeof createMissingOrders>,
  { openPaidBefore }: Pick<ReturnType<typeof createReading>, "openPaidBefore">,
) {
  const { snapshot, update, isStillHere, library } = store;
  const { scope } = library;

  async function run(quote: AssistantQuote): Promise<void> {
    const { busy, selected, quote: offered } = snapshot();
    if (busy || !selected || !store.isOffered() || offered !== quote) return;
    if (quote.inputSignature !== store.signature()) return;
    if (!isPersistentAccountScope(scope)) {
      update({ notice: "تعذّر تحديد هوية الحساب للحفظ الآمن. حدّث بيانات الحساب ثم أعد المحاولة." });
      return;
    }
    if (hasRunOut(quote)) {
      update({ quote: null, notice: "انتهت صلاحية السعر، احسبه من جديد." });
      return;
    }
    await store.runAlone("create", async () => {
      // A colleague may have ordered the same since the price was asked for.
      if (!(await openPaidBefore(() => isStillMeant(quote)))) await place(quote);
    });
  }

  const isStillMeant = ({ inputSignature }: AssistantQuote) =>
    isStillHere() && store.signature() === inputSignature;

  async function place(quote: AssistantQuote): Promise<void> {
    const { lyrics: originalLyrics } = store.input();
    const now = new Date();
    const before = snapshot().order;
    const open = openInAccount(originalLyrics);
    // How long the server may still make an open one stands there.
    const orderOf = ({ id }: Attempt): SentOrder =>
      id === open?.orderId
        ? open
        : {
            orderId: id,
            status: "processing",
            createdAt: now.toISOString(),
            sentAt: now.getTime(),
            originalLyrics,
            authorizationExpiresAt: quote.expiresAt,
          };
    await payOnce({
      scope,
      order: sameOrder(originalLyrics),
      price: quotePriceText(quote),
      quote: `${quote.quoteId} ${quote.quoteToken}`,
      knownOpen: open && {
        id: open.orderId,
        at: serverTime(open.createdAt) || Date.now(),
        quote: "",
        price: "",
      },
      newRequestId: async () => orderIdOf(quote),
      isWanted: () => isStillMeant(quote),
      async prepare(attempt) {
        if (before && isAssistantUnresolved(before)) await storeReference(library, before);
        await storeReference(library, orderOf(attempt));
      },
      undoPrepare: (attempt) => missing.forget(orderOf(attempt)),
      send(attempt) {
        begin(orderOf(attempt), quote);
        // What another phone has ordered is known by its id alone.
        if (!attempt.quote) return API.checkAiMusicAssistant({ orderId: attempt.id });
        const [quoteId, quoteToken] = attempt.quote.split(" ");
        return API.createAiMusicAssistant({ client_trx_id: attempt.id, quoteId, quoteToken });
      },
      isPending: isStillOpen,
      isAboutOrder: hasNoReservation,
      tell: (reply, attempt) => (attempt ? tell(reply, orderOf(attempt), before) : giveUp(reply)),
    });
  }

  /** An order for these lyrics that has not ended, whichever phone of the account placed it. */
  function openInAccount(lyrics: string): SentOrder | undefined {
    const { order, openOrders } = snapshot();
    return [order, ...openOrders, ...referencesIn(library.snapshot().items)]
      .filter((each) => each !== null)
      .find((each) => !hasAssistantEnded(each) && isSameLyrics(each.originalLyrics, lyrics));
  }

  function begin(order: SentOrder, { inputSignature }: AssistantQuote): void {
    update({ quote: null, reading: null, draftRun: { orderId: order.orderId, inputSignature } });
    following.show(order);
    invalidateMusicDiscovery(store.studio().discoveryScope, "assistant-history");
  }

  /** Whether somebody has read it. `before` is shown again where there is no new order. */
  async function tell(reply: ReplyEnvelope, order: SentOrder, before: SentOrder | null): Promise<boolean> {
    if (wasRefused(reply)) {
      await missing.forget(order, before);
      return giveUp(reply);
    }
    if (await missing.dropMissing(reply, order)) return store.isRead();
    let placed: SentOrder;
    try {
      placed = following.readOrder(reply, order, "تعذّر بدء المساعد.");
    } catch {
      missing.doubt(order);
      if (isStillHere()) update({ notice: withRefusal(refusalReason(reply), UNCONFIRMED) });
      return false;
    }
    await following.take(placed, true);
    return store.isRead();
  }

  /** Nothing was paid. */
  function giveUp(reply: ReplyEnvelope): boolean {
    if (isStillHere()) update({ selected: null, quote: null, notice: replyText(reply, "تعذّر بدء المساعد.") });
    return store.isRead();
  }

  return { run };
}
