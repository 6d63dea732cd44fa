/*
 * Leads a marketing order from the chosen service over a quote to the payment and shows how it
 * ended. The form, the quote and the busy flag live in the sheet store, and the functions read a
 * fresh snapshot instead of keeping copies. prepareQuote must have stored a quote before execute
 * does anything, and any edit drops it again. execute hands payOnce the functions that send the
 * order, check its status, judge a reply and show the outcome; a placed order then goes into the
 * feed and onto the sheet.
 */
import { showInAlert } from "../../../../frame/askInAlert";
import { type Outcome, payOnce, type SentOutcome } from "../../../../frame/payOnce";
import { bidiName } from "../../../../lib/display";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { rialsText } from "../../../../lib/money";
import { text } from "../../../../lib/text";
import { showAlert } from "../../../../platform/alert";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import { orderState, type OrderState } from "../../../../services/orderState";
import {
  isDone,
  refusalReason,
  replyText,
  type ReplyEnvelope,
  withRefusal,
} from "../../../../services/replies";
import { showListedOrder } from "../../showListedOrder";
import { showResumedOrder } from "../../showResumedOrder";
import type { SmmService } from "../catalog";
import { formatSmmNumber } from "../formats";
import { readSmmOrder, type SmmOrder } from "../order";
import { pageText } from "../orderTexts";
import { ACTIVE_SMM_STATUSES, FINAL_SMM_STATUSES } from "../status";
import { linkToSend } from "./linkToSend";
import { findInputProblem, quantityFieldText, readQuote, type SmmQuote } from "./quote";
import { createSmmRequestId } from "./requestId";
import { EMPTY_FORM, type SheetOwner, type SheetStore } from "./sheetState";

const MAX_PAGE_NAME = 60;
export const UNCONFIRMED = "لم يتأكد الرد";
const CONFIRM_AGAIN = "يمكنك إعادة التأكيد من نفس الشاشة؛ معرف الطلب ثابت لمنع التكرار.";
/**
 * Takes the place of CONFIRM_AGAIN once a repeat was refused, as pressing again is then the wrong
 * advice.
 */
const MAY_BE_PAID = "ربما تم دفع هذا الطلب. ابحث عنه في «طلباتي» قبل أن تطلبه من جديد.";

/** The steps of a new order: the form, its price and the payment. */
export function createSmmPlacing(sheet: SheetStore, { scope, feed, showOrders }: SheetOwner) {
  const { snapshot, update, capture, release } = sheet;
  const quotes = createLatestOnly();

  function chooseService(service: SmmService): void {
    const isOther = text(snapshot().service?.id) !== text(service.id);
    // Choosing the same service again spreads nothing here, so what was typed stays; another
    // service starts with an empty form. The order shown before goes in both cases.
    update({ ...(isOther && EMPTY_FORM), service, order: null, isOpen: true, busy: "" });
  }

  /** Drops the price that is still loading. */
  function dropAwaitedQuote(): void {
    // Starting a round without a request makes the one under way outdated. Its reply then returns
    // before its own release, so the busy flag has to be released here.
    quotes.start();
    release("quote");
  }

  function dropQuote(): void {
    dropAwaitedQuote();
    update({ quote: null, unconfirmed: "" });
  }

  /** A price is only valid for the inputs that it was asked for, so every change drops it. */
  function edit(change: { link: string } | { quantity: string }): void {
    dropQuote();
    update(change);
  }

  async function prepareQuote(): Promise<void> {
    const { service, link, quantity, busy } = snapshot();
    if (!service || busy) return;
    dismissKeyboard();
    // The check, the request and the stored quote share this one link, so the price belongs to
    // exactly what was sent.
    const sentLink = linkToSend(link);
    const problem = findInputProblem(service, sentLink, quantity);
    if (problem) {
      showAlert(problem.title, problem.message);
      return;
    }
    const isNewest = quotes.start();
    const isStillHere = capture();
    update({ busy: "quote" });
    const reply = await API.createSmmQuote({
      serviceId: service.id,
      link: sentLink,
      quantity: Number(quantity),
    });
    // An outdated reply must leave before the release below, as the busy flag may by now belong to
    // a newer request.
    if (!isNewest()) return;
    release("quote");
    if (!isStillHere()) return;
    // A reply that is done but has no quote id, or an amount of 0, gives null as well and ends in
    // the alert.
    const quote = isDone(reply) ? readQuote(reply, sentLink) : null;
    if (quote) update({ quote, unconfirmed: "" });
    else showAlert("تعذر تجهيز الطلب", replyText(reply, "تعذر حساب السعر."));
  }

  async function execute(): Promise<void> {
    const { service, quote, busy } = snapshot();
    if (!service || !quote || busy) return;
    const isStillHere = capture();
    update({ busy: "execute" });
    const outcome = await payOnce({
      scope,
      service: "marketing",
      summary: {
        what: `${quote.serviceName || service.name} (${formatSmmNumber(quote.quantity)})`,
        forWhom: pageName(quote),
        price: rialsText(quote.amountYER, 3),
      },
      request: { quoteId: quote.quoteId },
      quote: quote.quoteId,
      newRequestId: async () => createSmmRequestId(),
      isWanted: isStillHere,
      // The id comes from payOnce and isn't made here, so a repeated send can carry the same one.
      send: ({ id, request }) => API.createSmmOrder({ ...request, requestId: id }),
      check: (_order, reply) => askStatus(reply),
      stateOf,
      show: (outcome) => isStillHere() && show(outcome),
    });
    // Has to come before prepareQuote, which returns at once while the sheet is busy.
    release("execute");
    // The price may have expired; the next press needs a valid one.
    const needsPrice = outcome?.kind === "refused" && !readSmmOrder(outcome.reply.order);
    if (needsPrice && isStillHere() && snapshot().isOpen) await prepareQuote();
  }

  async function show(outcome: Outcome): Promise<boolean> {
    if (outcome.kind === "unsent") return showInAlert("تعذر التنفيذ", outcome.reason);
    if (outcome.kind === "open") return showUnconfirmed(outcome);
    const { kind, reply, isResumed } = outcome;
    const replied = readSmmOrder(reply.order);
    // A refused reply can name an order too; it is then put in the feed and on the sheet before
    // the refusal is told.
    const placed = replied && showPlaced(replied);
    if (kind === "refused") {
      if (!placed) dropQuote();
      const title = reply.refunded ? "تم الاسترجاع" : "تعذر التنفيذ";
      return showInAlert(title, nameResumed(outcome, replyText(reply, "تعذر تنفيذ الطلب.")));
    }
    // Not refused, but without a readable order there is nothing to show on the sheet, so it
    // closes and the list of orders takes over.
    if (!placed) {
      update({ ...EMPTY_FORM, isOpen: false });
      showOrders();
      refreshOrders();
      return showListedOrder(reply, "طلباتي");
    }
    // The notice about a resumed order is left out for one that ended in any final status but
    // "completed".
    const isStopped = FINAL_SMM_STATUSES.has(placed.status) && placed.status !== "completed";
    if (isResumed && kind === "done" && !isStopped) showResumedOrder();
    return true;
  }

  function showPlaced(replied: SmmOrder): SmmOrder {
    // The feed's order is used from here on, not the reply's, as a repeated reply can be older
    // than what the list knows.
    const order = feed.upsert(replied, { mayBeOld: true });
    update({ ...EMPTY_FORM, order });
    return order;
  }

  function showUnconfirmed(outcome: SentOutcome): Promise<boolean> {
    const { reply, order } = outcome;
    const unconfirmed = withRefusal(
      refusalReason(reply),
      order.isRepeatRefused ? MAY_BE_PAID : CONFIRM_AGAIN,
    );
    // The open order can come from another quote than the one on the sheet. Its warning then
    // appears in the alert alone, not beside a price it has nothing to do with.
    const isOnSheet = order.quote === snapshot().quote?.quoteId;
    update({ unconfirmed: isOnSheet ? unconfirmed : "" });
    // The order may be in the list, but only its own reply confirms it.
    refreshOrders();
    return showInAlert(UNCONFIRMED, nameResumed(outcome, unconfirmed));
  }

  function refreshOrders(): void {
    // The list shows its own error.
    void feed.refresh({ quiet: true }).catch(() => undefined);
  }

  return {
    chooseService,
    editLink: (link: string) => edit({ link }),
    editQuantity: (entered: string) => edit({ quantity: quantityFieldText(entered) }),
    dropAwaitedQuote,
    dropQuote,
    prepareQuote,
    execute,
  };
}

/** Shortened, as a long link would fill the question about an open order. */
function pageName(quote: SmmQuote): string {
  const page = pageText(quote);
  // A text of 60 characters stays whole; one of 75 becomes its first 60 and the ellipsis.
  return page.length > MAX_PAGE_NAME ? `${page.slice(0, MAX_PAGE_NAME)}…` : page;
}

/** The agent may have cancelled the order since the reply that the server repeats. */
async function askStatus({ order, refunded }: ReplyEnvelope): Promise<ReplyEnvelope | null> {
  const placed = readSmmOrder(order);
  // Without an order there is no id to ask about, and a refunded reply needs no further status.
  if (!placed || refunded) return null;
  const status = await API.getSmmOrderStatus(placed.id);
  return isDone(status) && readSmmOrder(status.order) ? status : null;
}

/**
 * If the reply contains the order, it has been placed, even if the rest of the reply doesn't say so. An active order
 * isn't refused, unless it was refunded.
 */
function stateOf(reply: ReplyEnvelope): OrderState {
  const state = orderState(reply);
  const placed = readSmmOrder(reply.order);
  if (!placed) return state;
  // With an active order, "refused" becomes "pending" and "open" becomes "done" below; a refunded
  // reply stays "refused" even if its order still looks active.
  if (state === "refused" && !reply.refunded && ACTIVE_SMM_STATUSES.has(placed.status)) return "pending";
  return state === "open" ? "done" : state;
}

/** Names a resumed order, as the sheet may show another one. */
function nameResumed({ order, isResumed }: SentOutcome, message: string): string {
  const { what, forWhom = "" } = order.summary;
  // The summary was saved with the order, so it describes the resumed one whatever the form holds
  // now.
  return isResumed ? `${what}\n${bidiName(forWhom)}\n\n${message}` : message;
}
