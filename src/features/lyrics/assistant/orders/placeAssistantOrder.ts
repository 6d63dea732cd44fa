/*
 * Turns a confirmed price into a paid order and reports how it went. `run` checks that the price
 * still fits the form, `place` lets the user choose between a new order and unfinished ones, and
 * `payOnce` then drives the callbacks that store references, send, check and show. The store holds
 * what is on screen, the library holds the references to orders without a known outcome, and each
 * outcome ends in `following`, in `forgetOrder` or in a notice.
 */
import { chooseOrder } from "../../../../frame/askWhichOrder";
import { payOnce, type Outcome, type SentOutcome } from "../../../../frame/payOnce";
import { API } from "../../../../services/api";
import { isDone, refusalReason, replyData, replyText, withRefusal } from "../../../../services/replies";
import { isPersistentAccountScope } from "../../../../services/session/accountScope";
import { beginWork } from "../../../../services/workUnderWay";
import { invalidateMusicDiscovery } from "../../../ai/shared/discovery/musicDiscovery";
import { hasExpired } from "../../../ai/shared/quoteEnd";
import { hasAssistantEnded, isAssistantUnresolved } from "../../engine";
import { type AssistantQuote, orderIdOf, quotePriceText } from "../request/assistantQuote";
import type { AssistantStore } from "./assistantStore";
import type { createAssistantFollowing } from "./followAssistantOrders";
import { dropMissing, forgetOrder, markUnconfirmed } from "./missingOrders";
import {
  listedAsOpen,
  LYRICS_SERVICE,
  type LyricsRequest,
  lyricsSummary,
  type OpenLyricsOrder,
  shownAs,
} from "./openLyricsOrder";
import { referencesIn, type SentOrder, storeReference } from "./orderReference";
import type { createResultReading } from "./reading";
import { lyricsOrderState, readOrder, replyAbout } from "./replies";
import { noticeOf } from "./results";

const NOT_PLACED = "تعذّر بدء المساعد.";
const UNCONFIRMED = "تعذّر تأكيد النتيجة. افحص حالة الطلب قبل إنشاء طلب آخر.";

/** Places an order at a price that the user has confirmed. */
export function createAssistantPlacing(
  store: AssistantStore,
  following: ReturnType<typeof createAssistantFollowing>,
  { openPaidBefore }: Pick<ReturnType<typeof createResultReading>, "openPaidBefore">,
) {
  const { snapshot, update, isStillHere, library } = store;
  const { scope } = library;

  async function run(quote: AssistantQuote): Promise<void> {
    const { busy, selected, quote: offered } = snapshot();
    // Compares the quote objects themselves, so a press on a price that has since been replaced by
    // a newer one does nothing.
    if (busy || !selected || !store.isOffered() || offered !== quote) return;
    if (quote.inputSignature !== store.signature()) return;
    if (!isPersistentAccountScope(scope)) {
      update({ notice: "تعذّر تحديد هوية الحساب للحفظ الآمن. حدّث بيانات الحساب ثم أعد المحاولة." });
      return;
    }
    // The old price is taken away but the selection stays, so the user can ask for a new price
    // straight away.
    if (hasExpired(quote)) {
      update({ quote: null, notice: "انتهت صلاحية السعر، احسبه من جديد." });
      return;
    }
    await store.runAlone("create", async () => {
      // A colleague may have ordered the same since the price was asked for.
      if (await openPaidBefore(() => isStillMeant(quote))) return;
      // Begins before payOnce does: a sign-out or an update would remove the question about open orders.
      const endWork = beginWork();
      // Ends the work after a cancelled choice or an error, too.
      await place(quote).finally(endWork);
    });
  }

  // Asked again after waiting, as the form may have changed or the studio may have closed
  // meanwhile.
  const isStillMeant = ({ inputSignature }: AssistantQuote) =>
    isStillHere() && store.signature() === inputSignature;

  async function place(quote: AssistantQuote): Promise<void> {
    const { lyrics: originalLyrics } = store.input();
    const { quoteId, quoteToken, expiresAt: authorizationExpiresAt, inputSignature } = quote;
    // Read before anything is awaited: `begin` later puts the new order in this place, and a
    // refusal needs the earlier one back.
    const before = snapshot().order;
    const listed = unfinishedOrders();
    // A listed order is preferred because it carries its real status; `shownAs` can only assume
    // "processing".
    const orderOf = (open: OpenLyricsOrder): SentOrder =>
      listed.find(({ orderId }) => orderId === open.id) ?? shownAs(open);

    async function keepReferences(open: OpenLyricsOrder): Promise<void> {
      // The earlier order is about to lose its place on screen. With its reference stored,
      // `unfinishedOrders` can still find it.
      if (before && isAssistantUnresolved(before)) await storeReference(library, before);
      await storeReference(library, orderOf(open));
    }

    const entered = {
      scope,
      service: LYRICS_SERVICE,
      subject: "",
      summary: lyricsSummary(originalLyrics, quotePriceText(quote), quote.ordered),
      quote: quoteId,
    };
    const choice = await chooseOrder<LyricsRequest>(entered, listed.map(listedAsOpen));
    if (choice === "cancel") return;

    await payOnce<LyricsRequest>({
      ...entered,
      choice,
      request: { originalLyrics, quote: { quoteId, quoteToken }, authorizationExpiresAt },
      // The id is taken from the quote and goes to the server as `client_trx_id`; the later status
      // checks ask for the same id.
      newRequestId: async () => orderIdOf(quote),
      isWanted: () => isStillMeant(quote),
      prepare: keepReferences,
      undoPrepare: (open) => forgetOrder(store, orderOf(open)),
      async send(open, isResumed) {
        // A resumed order is sent even if its references can't be stored.
        if (isResumed) await keepReferences(open).catch(() => undefined);
        begin(orderOf(open), inputSignature);
        const { id, request } = open;
        // If the account's other phone has placed the order, only its id is known.
        if (!request.quote) return API.checkAiMusicAssistant({ orderId: id });
        return replyAbout(id, await API.createAiMusicAssistant({ client_trx_id: id, ...request.quote }));
      },
      async check({ id, request }) {
        if (!request.quote) return null;
        const reply = await API.checkAiMusicAssistant({ orderId: id });
        // A reply counts only if it names this very order; anything else is treated as no answer.
        return isDone(reply) && replyData(reply, ["data"]).orderId === id ? reply : null;
      },
      stateOf: lyricsOrderState,
      show: (outcome) => show(outcome, orderOf, before),
    });
  }

  /** The account's orders that haven't ended, whichever phone has placed them. */
  function unfinishedOrders(): SentOrder[] {
    const { order, openOrders } = snapshot();
    const known = [order, ...openOrders, ...referencesIn(library.snapshot().items)].filter(
      (each) => each !== null,
    );
    // The same order can be in several of these lists.
    const ids = known.map(({ orderId }) => orderId);
    // The first mention of an id decides, so the shown order goes before the open orders and the
    // stored references. With ids A, B, A the third entry is dropped, since `indexOf` gives 0 and
    // not 2. If the first A has ended, both are dropped, so an outdated reference can't bring an
    // ended order back.
    return known.filter((each, index) => !hasAssistantEnded(each) && ids.indexOf(each.orderId) === index);
  }

  function begin(order: SentOrder, inputSignature: string): void {
    // Comes before `show`: `draftRun` ties the order to the form as it is now, and a price or
    // reading left in place would keep the new result from opening.
    update({ quote: null, reading: null, draftRun: { orderId: order.orderId, inputSignature } });
    following.show(order);
    invalidateMusicDiscovery(store.studio().discoveryScope, "assistant-history");
  }

  /** Resolves to whether the user has seen it. `before` is shown again if there is no new order. */
  async function show(
    outcome: Outcome<LyricsRequest>,
    orderOf: (open: OpenLyricsOrder) => SentOrder,
    before: SentOrder | null,
  ): Promise<boolean> {
    if (outcome.kind === "unsent") return giveUp(outcome.reason);
    const order = orderOf(outcome.order);
    if (outcome.kind === "refused") {
      // Forgets the order first, so that the earlier one is back on screen when the notice
      // appears.
      await forgetOrder(store, order, before);
      return giveUp(noticeOf(order, store.input().lyrics, replyText(outcome.reply, NOT_PLACED)));
    }
    // True only for an order past its deadline. One that the server may still create is marked as
    // unconfirmed, and its reply is read below.
    if (await dropMissing(store, outcome.reply, order)) return store.isRead();
    const placed = readPlaced(outcome, order);
    if (!placed) {
      markUnconfirmed(store, order);
      const notice = withRefusal(refusalReason(outcome.reply), UNCONFIRMED);
      if (isStillHere()) update({ notice: noticeOf(order, store.input().lyrics, notice) });
      // The outcome is still unknown, so it doesn't count as seen even if the user is looking.
      return false;
    }
    // Counts as shown because `begin` has already put this order on screen.
    await following.recordStatus(placed, true);
    return store.isRead();
  }

  /** Null if the reply doesn't say that the server has the order. */
  function readPlaced({ kind, reply }: SentOutcome, order: SentOrder): SentOrder | null {
    // Still under way: the order stays as it was, and an earlier doubt about it is cleared.
    if (kind === "pending" && !isDone(reply)) return { ...order, isUnconfirmed: false };
    try {
      return readOrder(reply, order, NOT_PLACED);
    } catch {
      // An unreadable reply proves neither success nor failure, so the caller keeps the order and
      // asks the user to check it.
      return null;
    }
  }

  /** Nothing was paid. */
  function giveUp(notice: string): boolean {
    // Clearing the selection as well as the price means that `run` does nothing until the user has
    // chosen again.
    if (isStillHere()) update({ selected: null, quote: null, notice });
    return store.isRead();
  }

  return { run };
}
