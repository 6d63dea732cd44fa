import { payOnce, type Outcome } from "../../../../frame/payOnce";
import { text } from "../../../../lib/text";
import { waitAtMost } from "../../../../lib/waitAtMost";
import { API } from "../../../../services/api";
import { closeShownOrder, markOrderPending, type OpenOrder } from "../../../../services/openOrders";
import { pickOperationReference } from "../../../../services/operations/references";
import { describeRequest } from "../../../../services/orderDescription";
import { orderState, type OrderState } from "../../../../services/orderState";
import {
  isDone,
  leavesOutcomeOpen,
  refusalReason,
  replyData,
  withRefusal,
  type ReplyEnvelope,
} from "../../../../services/replies";
import {
  invalidateMusicDiscovery,
  loadMusicDiscovery,
  readMusicDiscovery,
} from "../../../ai/shared/discovery/musicDiscovery";
import { orderName } from "../../../ai/shared/orderName";
import { hasExpired } from "../../../ai/shared/quoteEnd";
import { preferenceTexts } from "../panel/preferences";
import {
  ask,
  refusalOf,
  signatureOf,
  UNCONFIRMED,
  type CompositionStore,
  type PricedStyle,
} from "./compositionState";
import {
  musicCompositionDiagnostic,
  quotePriceText,
  readCompositionOrder,
  readCompositionOrders,
  readCompositionQuote,
  type CompositionOrder,
} from "./understandingReplies";

interface DescribedStyle {
  quoteId: string;
  direction: string;
}

const PRICE_OUTDATED = "حدّث سعر المعالجة أولًا.";
export const STYLE_READY = "النتيجة جاهزة للمراجعة.";
const REFUNDED = "تعذرت المعالجة وتم استرجاع الحجز.";
/** After a lost reply, the order's state is shown together with the outcome if it comes within this time. */
const PATIENCE_MS = 5000;

/** Orders a style that the server makes of the agent's description. */
export function createUnderstanding(store: CompositionStore) {
  const { scope, discoveryScope, snapshot, update, isHere, inputs, runAlone } = store;
  const forgetHistory = () => invalidateMusicDiscovery(discoveryScope, "composition-history");

  const quoteUnderstanding = () =>
    runAlone(async () => {
      const asked = inputs();
      const { values, qualityTier, paymentMethod } = asked;
      if (values.method !== "text") throw new Error("طريقة الموجّه غير متاحة.");
      const { direction, preferences } = values;
      const terms = { operation: "composition_text", qualityTier, direction, preferences, paymentMethod };
      const quote = readCompositionQuote(await ask("quote", terms));
      if (!isHere()) return;
      if (!quote) throw new Error("تعذّر عرض السعر. أعد المحاولة.");
      if (quote.qualityTier && quote.qualityTier !== qualityTier) {
        throw new Error("اختلف مستوى الموجّه عن عرض السعر. اعرض سعرًا جديدًا.");
      }
      const signature = signatureOf(asked);
      if (signature !== signatureOf(inputs())) return;
      const description = describeRequest(terms, {
        operation: "invisible",
        // The button names it.
        qualityTier: "invisible",
        paymentMethod: "invisible",
        preferences: (chosen) => ({ choices: preferenceTexts(chosen) }),
        direction: (typed) => ({ words: [typed] }),
      });
      update({ quote: { ...quote, signature, description } });
    });

  const confirmUnderstanding = () =>
    runAlone(async () => {
      const quote = confirmedQuote();
      const { direction } = inputs().values;
      await payOnce<DescribedStyle>({
        scope,
        service: "style",
        summary: {
          what: orderName("توجيه موسيقي", direction),
          price: quotePriceText(quote),
          description: quote.description,
        },
        request: { quoteId: quote.quoteId, direction },
        quote: quote.quoteId,
        isWanted: isHere,
        newRequestId: async () => quote.orderId,
        async prepare() {
          // Only new orders come here: an open one is resumed at its own price.
          if (!hasExpired(quote)) return;
          update({ quote: null });
          throw new Error(PRICE_OUTDATED);
        },
        send(order) {
          begin(order);
          return API.musicComposition("create", { client_trx_id: order.id, quoteId: order.request.quoteId });
        },
        async check({ id }) {
          const reply = await API.musicComposition("check", { orderId: id });
          return isDone(reply) ? reply : null;
        },
        stateOf,
        show,
      });
    });

  /** The form waits for the order from now on. */
  function begin({ id, request }: OpenOrder<DescribedStyle>): void {
    const { actions, values } = inputs();
    forgetHistory();
    update({ quote: null });
    actions.setCompositionField("result", null);
    actions.setCompositionField("diagnostic", null);
    actions.setCompositionField("orderId", id);
    actions.setCompositionField("pending", true);
    actions.setCompositionField("isRedescribed", request.direction !== values.direction);
  }

  /** Returns the price on the screen. Throws if it is no longer valid. */
  function confirmedQuote(): PricedStyle {
    const { quote } = snapshot();
    const { pending, orderId } = inputs().values;
    if (quote && pending && quote.orderId === orderId) {
      throw new Error("هذا الطلب قيد المتابعة بالفعل. اعرض سعر طلب جديد.");
    }
    if (!quote || quote.signature !== signatureOf(inputs())) {
      update({ quote: null });
      throw new Error(PRICE_OUTDATED);
    }
    return quote;
  }

  /** Resolves to false if the agent couldn't see it. */
  async function show(outcome: Outcome<DescribedStyle>): Promise<boolean> {
    if (!isHere()) return false;
    if (outcome.kind === "unsent") {
      update({ error: outcome.reason });
      return true;
    }
    const { kind, reply, order } = outcome;
    if (kind === "done" || kind === "pending") {
      take(
        reply,
        "الوصف جاهز للمراجعة. طبّقه قبل عرض سعر التأليف.",
        "الطلب قيد المتابعة. يمكنك عرض سعر طلب جديد.",
      );
      return true;
    }
    const refusal = refusalOf(reply).message;
    if (reply.notSubmitted === true) {
      dropOrder();
      update({ error: refusal });
      return true;
    }
    const isFound = await waitAtMost(PATIENCE_MS, lookUp(order.id));
    if (!isHere()) return false;
    // If the order is pending, only its request was refused, and the order stays open.
    if (isFound) return !isAwaited(order.id);
    // If the order may have been paid, the agent isn't told to try again.
    const isOpen = kind === "open" && (order.isRepeatRefused || isAwaited(order.id));
    update({ error: isOpen ? withRefusal(refusalReason(reply), UNCONFIRMED) : refusal });
    return true;
  }

  /** Puts the order's state and its style into the form. */
  function take(reply: ReplyEnvelope, whenReady: string, whenPending: string): void {
    const { actions, values } = inputs();
    const order = readCompositionOrder(replyData(reply));
    actions.setCompositionField("orderId", order.orderId || values.orderId);
    actions.setCompositionField("pending", order.status === "pending");
    noteDiagnostic(order);
    if (order.compiled) actions.setCompositionField("result", order.compiled);
    const briefs = snapshot().briefs?.map((brief) => (brief.orderId === order.orderId ? order : brief));
    update({ notice: noticeOf(order, whenReady, whenPending), error: "", briefs: briefs ?? null });
  }

  function noteDiagnostic(order: CompositionOrder): void {
    const diagnostic = musicCompositionDiagnostic(order);
    inputs().actions.setCompositionField("diagnostic", diagnostic && { ...diagnostic, scope });
  }

  function dropOrder(): void {
    const { actions } = inputs();
    actions.setCompositionField("pending", false);
    actions.setCompositionField("orderId", "");
  }

  /**
   * The form doesn't wait any longer for an order that the server neither finds nor lists. The order stays open, as it
   * may arrive late. The next order asks about it.
   */
  async function releaseUnknown(found: ReplyEnvelope, orderId: string): Promise<void> {
    if (leavesOutcomeOpen(found)) return;
    const history = await API.musicComposition("history");
    const isListed = readCompositionOrders(replyData(history)).some((order) => order.orderId === orderId);
    if (isHere() && isDone(history) && !isListed && inputs().values.orderId === orderId) dropOrder();
  }

  const check = (asked?: string) =>
    runAlone(async () => {
      const { actions, values } = inputs();
      const orderId = text(asked) || values.orderId;
      forgetHistory();
      const reply = await API.musicComposition("check", { orderId });
      if (!isHere()) return;
      if (!isDone(reply)) {
        await releaseUnknown(reply, orderId);
        throw refusalOf(reply);
      }
      if (orderId !== values.orderId) actions.setCompositionField("isRedescribed", true);
      await takeChecked(reply, orderId, "الطلب قيد المعالجة. يمكنك بدء طلب جديد.");
    });

  async function takeChecked(reply: ReplyEnvelope, orderId: string, whenPending: string): Promise<void> {
    if (snapshot().quote?.orderId !== orderId) update({ quote: null });
    take(reply, STYLE_READY, whenPending);
    const { status } = readCompositionOrder(replyData(reply));
    if (status === "pending") await markOrderPending(scope, orderId, pickOperationReference(reply));
    else await closeShownOrder(scope, orderId);
  }

  const isAwaited = (orderId: string) => {
    const { values } = inputs();
    return values.pending && values.orderId === orderId;
  };

  /**
   * Asks the server about the order that the form waits for. The reply can take minutes, so nothing waits for it, and
   * it changes nothing once the agent has started another order. Resolves to true if the order was found.
   */
  async function lookUp(orderId: string): Promise<boolean> {
    const reply = await API.musicComposition("check", { orderId });
    if (!isHere() || !isAwaited(orderId)) return false;
    if (isDone(reply)) {
      await takeChecked(reply, orderId, "الطلب قيد المتابعة. يمكنك فحصه أو بدء طلب جديد.");
    } else await releaseUnknown(reply, orderId);
    return isDone(reply);
  }

  /** An order that was pending when the panel was left may have ended since. */
  async function checkPendingOrder(): Promise<void> {
    const { pending, orderId } = inputs().values;
    if (!pending || (await lookUp(orderId)) || !isHere()) return;
    if (isAwaited(orderId)) update({ error: UNCONFIRMED });
  }

  const loadBriefs = () =>
    runAlone(async () => {
      const askServer = () => API.musicComposition("history");
      const held = readCompositionOrders(
        replyData(readMusicDiscovery(discoveryScope, "composition-history")),
      );
      // Orders that were pending then may have ended since.
      const force = held.some(({ status }) => status === "pending");
      const reply = await loadMusicDiscovery(discoveryScope, "composition-history", askServer, { force });
      if (isHere()) update({ briefs: readCompositionOrders(replyData(reply)) });
    });

  /** Shows an earlier order that has no style. */
  function inspectBrief(order: CompositionOrder): void {
    if (!isHere()) return;
    const { actions } = inputs();
    actions.setCompositionField("orderId", order.orderId);
    actions.setCompositionField("pending", order.status === "pending");
    noteDiagnostic(order);
    update({ notice: order.refunded ? REFUNDED : "نتيجة الطلب لم تُحسم." });
    if (order.status === "failed") void closeShownOrder(scope, order.orderId);
  }

  /** The form stops waiting for its order, which stays in the list of earlier ones. */
  function stopWaiting(): void {
    inputs().actions.setCompositionField("pending", false);
    update({ notice: "", error: "" });
  }

  return {
    quoteUnderstanding,
    confirmUnderstanding,
    check,
    checkPendingOrder,
    loadBriefs,
    inspectBrief,
    stopWaiting,
  };
}

/** A style can be accepted with a reply that says "done", although its order is still pending. */
function stateOf(reply: ReplyEnvelope): OrderState {
  if (reply.notSubmitted === true) return "refused";
  const state = orderState(reply);
  const isPending = state === "done" && readCompositionOrder(replyData(reply)).status === "pending";
  return isPending ? "pending" : state;
}

function noticeOf(order: CompositionOrder, whenReady: string, whenPending: string): string {
  if (order.status === "completed") return whenReady;
  if (order.refunded) return REFUNDED;
  if (order.manualReviewRequired) return "الطلب يحتاج مراجعة. يمكنك بدء طلب جديد.";
  return order.status === "pending" ? whenPending : "تعذّرت المعالجة.";
}
