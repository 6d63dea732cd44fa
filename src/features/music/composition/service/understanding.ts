import { payOnce, type Attempt } from "../../../../frame/payOnce";
import { singleSpaced, text } from "../../../../lib/text";
import { API } from "../../../../services/api";
import { settleShownAttempt } from "../../../../services/paidAttempts";
import {
  isDone,
  isUncertain,
  leavesOutcomeOpen,
  refusalReason,
  replyData,
  withRefusal,
} from "../../../../services/replies";
import type { ReplyEnvelope } from "../../../../services/replies";
import {
  invalidateMusicDiscovery,
  loadMusicDiscovery,
  readMusicDiscovery,
} from "../../../ai/shared/discovery/musicDiscovery";
import {
  ask,
  refusalOf,
  signatureOf,
  UNCONFIRMED,
  type CompositionInputs,
  type CompositionStore,
} from "./compositionState";
import {
  musicCompositionDiagnostic,
  quotePriceText,
  readCompositionOrder,
  readCompositionOrders,
  readCompositionQuote,
  type CompositionOrder,
  type CompositionQuote,
} from "./understandingReplies";

const REFUNDED = "تعذرت المعالجة وتم استرجاع الحجز.";

/** Has the server make a style of what the person describes, at a price confirmed before. */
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
      if (signature === signatureOf(inputs())) update({ quote: { ...quote, signature } });
    });

  const confirmUnderstanding = () =>
    runAlone(async () => {
      const quote = confirmedQuote();
      const order = sameUnderstanding(inputs());
      await payOnce({
        scope,
        order,
        quote: quote.quoteId,
        price: quotePriceText(quote),
        isWanted: isHere,
        newRequestId: async () => quote.orderId,
        send({ id, quote: quoteId }) {
          begin(id);
          return API.musicComposition("create", { client_trx_id: id, quoteId });
        },
        tell: (reply, attempt) => tell(reply, attempt, order),
      });
    });

  /** The form waits for the order from now on. */
  function begin(orderId: string): void {
    const { actions } = inputs();
    forgetHistory();
    update({ quote: null });
    actions.setCompositionField("result", null);
    actions.setCompositionField("diagnostic", null);
    actions.setCompositionField("orderId", orderId);
    actions.setCompositionField("pending", true);
  }

  /** The price on the screen, unless it no longer holds. */
  function confirmedQuote(): CompositionQuote {
    const { quote } = snapshot();
    const { pending, orderId } = inputs().values;
    if (quote && pending && quote.orderId === orderId) {
      throw new Error("هذا الطلب قيد المتابعة بالفعل. اعرض سعر طلب جديد.");
    }
    if (!quote || quote.signature !== signatureOf(inputs())) {
      update({ quote: null });
      throw new Error("حدّث سعر المعالجة أولًا.");
    }
    return quote;
  }

  /** Whether somebody was there to see it. */
  async function tell(reply: ReplyEnvelope, attempt: Attempt | undefined, order: unknown): Promise<boolean> {
    if (!isHere()) return false;
    if (isDone(reply)) {
      take(
        reply,
        "الوصف جاهز للمراجعة. طبّقه قبل عرض سعر التأليف.",
        "الطلب قيد المتابعة. يمكنك عرض سعر طلب جديد.",
      );
      return true;
    }
    const error = refusalOf(reply).message;
    const isRefused = reply.notSubmitted === true && !isUncertain(reply);
    if (!attempt || isRefused) {
      if (isRefused) dropOrder();
      update({ error });
      return true;
    }
    const found = await API.musicComposition("check", { orderId: attempt.id });
    if (!isHere()) return false;
    if (!isDone(found)) {
      await releaseUnknown(found, attempt.id);
      // Nobody is told to try again what may be paid.
      update({ error: leavesOutcomeOpen(found) ? withRefusal(refusalReason(reply), UNCONFIRMED) : error });
      return true;
    }
    take(found, "النتيجة جاهزة للمراجعة.", "الطلب قيد المتابعة. يمكنك فحصه أو بدء طلب جديد.");
    await settleShownAttempt(scope, order, attempt.id);
    return true;
  }

  /** Brings what the server says of an order into the form. */
  function take(reply: ReplyEnvelope, whenReady: string, whenPending: string): void {
    const { actions, values } = inputs();
    const order = readCompositionOrder(replyData(reply));
    actions.setCompositionField("orderId", order.orderId || values.orderId);
    actions.setCompositionField("pending", order.status === "pending");
    noteDiagnostic(order);
    if (order.compiled) actions.setCompositionField("result", order.compiled);
    const briefs = snapshot().briefs?.map((brief) => (brief.orderId === order.orderId ? order : brief));
    update({ notice: noticeOf(order, whenReady, whenPending), briefs: briefs ?? null });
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
   * The form need not wait for an order that is neither found nor listed. Its attempt stays open: should it have been
   * placed after all, the next like order finds it.
   */
  async function releaseUnknown(found: ReplyEnvelope, orderId: string): Promise<void> {
    if (leavesOutcomeOpen(found)) return;
    const history = await API.musicComposition("history");
    const isListed = readCompositionOrders(replyData(history)).some((order) => order.orderId === orderId);
    if (isHere() && isDone(history) && !isListed && inputs().values.orderId === orderId) dropOrder();
  }

  const check = (asked?: string) =>
    runAlone(async () => {
      const orderId = text(asked) || inputs().values.orderId;
      forgetHistory();
      const reply = await API.musicComposition("check", { orderId });
      if (!isHere()) return;
      if (!isDone(reply)) {
        await releaseUnknown(reply, orderId);
        throw refusalOf(reply);
      }
      await takeChecked(reply, orderId);
    });

  async function takeChecked(reply: ReplyEnvelope, orderId: string): Promise<void> {
    if (snapshot().quote?.orderId !== orderId) update({ quote: null });
    take(reply, "النتيجة جاهزة للمراجعة.", "الطلب قيد المعالجة. يمكنك بدء طلب جديد.");
    await settleShownAttempt(scope, sameUnderstanding(inputs()), orderId);
  }

  /** An order that was pending when the panel was left may have ended since. */
  async function takeUp(): Promise<void> {
    const { pending, orderId } = inputs().values;
    if (!pending) return;
    await runAlone(async () => {
      const reply = await API.musicComposition("check", { orderId });
      if (isHere() && isDone(reply)) await takeChecked(reply, orderId);
    });
  }

  const loadBriefs = () =>
    runAlone(async () => {
      const askServer = () => API.musicComposition("history");
      const held = readCompositionOrders(
        replyData(readMusicDiscovery(discoveryScope, "composition-history")),
      );
      // What was pending then may have ended since.
      const force = held.some(({ status }) => status === "pending");
      const reply = await loadMusicDiscovery(discoveryScope, "composition-history", askServer, { force });
      if (isHere()) update({ briefs: readCompositionOrders(replyData(reply)) });
    });

  /** Shows an earlier order that came to nothing, or not yet to anything. */
  function inspectBrief(order: CompositionOrder): void {
    if (!isHere()) return;
    const { actions } = inputs();
    actions.setCompositionField("orderId", order.orderId);
    actions.setCompositionField("pending", order.status === "pending");
    noteDiagnostic(order);
    update({ notice: order.refunded ? REFUNDED : "نتيجة الطلب لم تُحسم." });
  }

  /** Leaves an order that takes long to the list of earlier ones. */
  function startAnew(): void {
    inputs().actions.setCompositionField("pending", false);
    update({ notice: "", error: "" });
  }

  return { quoteUnderstanding, confirmUnderstanding, check, takeUp, loadBriefs, inspectBrief, startAnew };
}

/** What the person would call the same order, at whichever quality. */
const sameUnderstanding = ({ values }: CompositionInputs) => [
  "ai-composition",
  singleSpaced(values.direction),
];

function noticeOf(order: CompositionOrder, whenReady: string, whenPending: string): string {
  if (order.status === "completed" && order.compiled) return whenReady;
  if (order.refunded) return REFUNDED;
  if (order.manualReviewRequired) return "الطلب يحتاج مراجعة. يمكنك بدء طلب جديد.";
  return order.status === "pending" ? whenPending : "تعذّرت المعالجة.";
}
