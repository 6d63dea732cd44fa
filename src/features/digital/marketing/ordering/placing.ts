import { tellInAlert } from "../../../../frame/askInAlert";
import { payOnce, type Attempt } from "../../../../frame/payOnce";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { rialsText } from "../../../../lib/money";
import { text } from "../../../../lib/text";
import { showAlert } from "../../../../platform/alert";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import {
  isDone,
  isUncertain,
  leavesOutcomeOpen,
  replyText,
  type ReplyEnvelope,
} from "../../../../services/replies";
import { tellResumedOrder } from "../../tellResumedOrder";
import type { SmmService } from "../catalog";
import { isSameOrder, readSmmOrder, type SmmOrder } from "../order";
import { findInputProblem, quantityFieldText, readQuote, type SmmQuote } from "./quote";
import { createSmmRequestId } from "./requestId";
import { EMPTY_FORM, type SheetOwner, type SheetStore } from "./sheetState";

export const UNCONFIRMED = {
  title: "لم يتأكد الرد",
  message: "يمكنك إعادة التأكيد من نفس الشاشة؛ معرف الطلب ثابت لمنع التكرار.",
};

/** Takes an order from the form over its price to the order that was placed. */
export function createPlacing(sheet: SheetStore, { scope, feed }: SheetOwner) {
  const { snapshot, update, capture, release } = sheet;
  const quotes = createLatestOnly();

  function chooseService(service: SmmService): void {
    const isOther = text(snapshot().service?.id) !== text(service.id);
    if (isOther) quotes.start();
    update({ ...(isOther && EMPTY_FORM), service, order: null, isOpen: true, busy: "" });
  }

  /** A price holds for what it was asked for, so every change drops it, also the one on its way. */
  function edit(change: { link: string } | { quantity: string }): void {
    quotes.start();
    update({ ...change, quote: null, isUnconfirmed: false });
  }

  async function prepareQuote(): Promise<void> {
    const { service, link, quantity, busy } = snapshot();
    if (!service || busy) return;
    const problem = findInputProblem(service, link, quantity);
    if (problem) {
      showAlert(problem.title, problem.message);
      return;
    }
    dismissKeyboard();
    const isNewest = quotes.start();
    const isStillHere = capture();
    update({ busy: "quote" });
    const reply = await API.createSmmQuote({
      serviceId: service.id,
      link: link.trim(),
      quantity: Number(quantity),
    });
    release("quote");
    if (!isStillHere() || !isNewest()) return;
    const quote = isDone(reply) ? readQuote(reply) : null;
    if (quote) update({ quote, isUnconfirmed: false });
    else showAlert("تعذر تجهيز الطلب", replyText(reply, "تعذر حساب السعر."));
  }

  async function execute(): Promise<void> {
    const { service, link, quote, busy } = snapshot();
    if (!service || !quote || busy) return;
    const isStillHere = capture();
    const page = link.trim();
    update({ busy: "execute" });
    const reply = await payOnce({
      scope,
      order: ["smm", service.id, page, quote.quantity],
      price: rialsText(quote.amountYER, 3),
      quote: quote.quoteId,
      newRequestId: async () => createSmmRequestId(),
      isWanted: isStillHere,
      isAboutOrder: (reply) => readSmmOrder(reply.order) !== null,
      send: (attempt) => send(attempt, page, quote),
      tell: (reply) => isStillHere() && tell(reply),
    });
    release("execute");
    // The price may have run out; the next press needs one that holds.
    if (reply && isRefused(reply) && isStillHere() && snapshot().isOpen) await prepareQuote();
  }

  /** The reply, or what the list tells where the reply doesn't name the order. */
  async function send({ id, quote }: Attempt, link: string, shown: SmmQuote): Promise<ReplyEnvelope> {
    const known = feed.knownOrders();
    const reply = await API.createSmmOrder({ quoteId: quote, requestId: id });
    const answered = readSmmOrder(reply.order);
    if (answered) feed.upsert(answered);
    if (answered || !(isDone(reply) || leavesOutcomeOpen(reply))) return reply;
    const listed = known && (await findPlaced(known, link, shown));
    return listed ? { success: true, order: listed } : { success: false, invalid_response: true };
  }

  async function tell(reply: ReplyEnvelope): Promise<boolean> {
    const placed = readSmmOrder(reply.order);
    // A clear refusal also answers the try before it.
    if (placed) update({ ...EMPTY_FORM, order: placed });
    else update({ isUnconfirmed: isUncertain(reply), ...(isRefused(reply) && { quote: null }) });
    if (isUncertain(reply)) return tellInAlert(UNCONFIRMED.title, UNCONFIRMED.message);
    if (!isDone(reply)) {
      const title = reply.refunded ? "تم الاسترجاع" : "تعذر التنفيذ";
      return tellInAlert(title, replyText(reply, "تعذر تنفيذ الطلب."));
    }
    if (reply.resumedAttempt) tellResumedOrder();
    return true;
  }

  /** After a lost reply: the order that is listed now and was not before. */
  async function findPlaced(
    known: readonly SmmOrder[],
    link: string,
    quote: SmmQuote,
  ): Promise<SmmOrder | null> {
    const page = await feed.refresh({ quiet: true }).catch(() => null);
    const isMeant = (order: SmmOrder) =>
      text(order.link) === link &&
      Number(order.quantity) === quote.quantity &&
      text(order.serviceName) === quote.serviceName &&
      !known.some((earlier) => isSameOrder(earlier, order));
    return page?.items.find(isMeant) ?? null;
  }

  return {
    chooseService,
    editLink: (link: string) => edit({ link }),
    editQuantity: (entered: string) => edit({ quantity: quantityFieldText(entered) }),
    dropQuote: () => update({ quote: null, isUnconfirmed: false }),
    prepareQuote,
    execute,
  };
}

const isRefused = (reply: ReplyEnvelope) =>
  !readSmmOrder(reply.order) && !isDone(reply) && !isUncertain(reply);
