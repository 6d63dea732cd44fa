/*
 * Leads a marketing order from the form over a quote to the payment, with the form, the quote and
 * the busy flag in the sheet store. prepareQuote asks for the price, and execute pays for it
 * through payOnce, which gets the functions that send the order and tell its reply. The order is
 * described to payOnce by service, page and quantity, so the spelling of the link makes no
 * difference. Edits drop the quote, and execute does nothing until there is a new one.
 */
import { tellInAlert } from "../../../../frame/askInAlert";
import { payOnce } from "../../../../frame/payOnce";
import { createLatestOnly } from "../../../../lib/latestOnly";
import { rialsText } from "../../../../lib/money";
import { text } from "../../../../lib/text";
import { showAlert } from "../../../../platform/alert";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import {
  isDone,
  isUncertain,
  refusalReason,
  replyText,
  type ReplyEnvelope,
  withRefusal,
} from "../../../../services/replies";
import { tellResumedOrder } from "../../tellResumedOrder";
import type { SmmService } from "../catalog";
import { readSmmOrder } from "../order";
import { pageIdentity } from "./pageIdentity";
import { findInputProblem, quantityFieldText, readQuote } from "./quote";
import { createSmmRequestId } from "./requestId";
import { EMPTY_FORM, type SheetOwner, type SheetStore } from "./sheetState";

export const UNCONFIRMED = "لم يتأكد الرد";
const CONFIRM_AGAIN = "يمكنك إعادة التأكيد من نفس الشاشة؛ معرف الطلب ثابت لمنع التكرار.";

/** Takes an order from the form over its price to the order that was placed. */
export function createPlacing(sheet: SheetStore, { scope, feed }: SheetOwner) {
  const { snapshot, update, capture, release } = sheet;
  const quotes = createLatestOnly();

  function chooseService(service: SmmService): void {
    const isOther = text(snapshot().service?.id) !== text(service.id);
    update({ ...(isOther && EMPTY_FORM), service, order: null, isOpen: true, busy: "" });
  }

  /** Nobody waits any more for the price that is on its way. */
  function dropAwaitedQuote(): void {
    // No request follows this start; it only makes isNewest false for the one under way, whose
    // reply is then ignored.
    quotes.start();
    release("quote");
  }

  function dropQuote(): void {
    // Goes first, so that a late reply can't put a price back after it was cleared.
    dropAwaitedQuote();
    update({ quote: null, unconfirmed: "" });
  }

  /** A price holds for what it was asked for, so every change drops it. */
  function edit(change: { link: string } | { quantity: string }): void {
    dropQuote();
    update(change);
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
    if (!isNewest()) return;
    release("quote");
    // The busy flag is already released here, but a sheet that has moved on gets neither the quote
    // nor an alert.
    if (!isStillHere()) return;
    const quote = isDone(reply) ? readQuote(reply) : null;
    if (quote) update({ quote, unconfirmed: "" });
    else showAlert("تعذر تجهيز الطلب", replyText(reply, "تعذر حساب السعر."));
  }

  async function execute(): Promise<void> {
    const { service, link, quote, busy } = snapshot();
    if (!service || !quote || busy) return;
    const isStillHere = capture();
    update({ busy: "execute" });
    // t.me/s/adenchannel/45 and t.me/adenchannel/45 both give adenchannel/45, so with the same
    // service and quantity they describe the same order. The link in the form still fits the
    // quote, as an edit would have dropped it.
    const reply = await payOnce({
      scope,
      order: ["smm", service.id, pageIdentity(link), quote.quantity],
      price: rialsText(quote.amountYER, 3),
      quote: quote.quoteId,
      newRequestId: async () => createSmmRequestId(),
      isWanted: isStillHere,
      isAboutOrder: (reply) => readSmmOrder(reply.order) !== null,
      // The same id, sent again, brings the order that the reply didn't name.
      isPending: (reply) => isDone(reply) && !readSmmOrder(reply.order),
      send: ({ id, quote }) => API.createSmmOrder({ quoteId: quote, requestId: id }),
      tell: (reply) => isStillHere() && tell(reply),
    });
    release("execute");
    // The price may have run out; the next press needs one that holds.
    if (reply && isRefused(reply) && isStillHere() && snapshot().isOpen) await prepareQuote();
  }

  async function tell(reply: ReplyEnvelope): Promise<boolean> {
    // Comes before anything that clears the form: the quote has to stay on the sheet so that the
    // same order can be confirmed again.
    if (isUncertain(reply)) {
      const unconfirmed = withRefusal(refusalReason(reply), CONFIRM_AGAIN);
      update({ unconfirmed });
      // Placed or not, it is told by its own answer alone; who looks for it finds a list of this moment.
      void feed.refresh({ quiet: true }).catch(() => undefined);
      return tellInAlert(UNCONFIRMED, unconfirmed);
    }
    const placed = readSmmOrder(reply.order);
    // Runs for refused replies too, so an order they name still reaches the feed and the sheet.
    // Without one, the quote is dropped and the typed link and quantity stay for a new price.
    if (placed) {
      feed.upsert(placed);
      update({ ...EMPTY_FORM, order: placed });
    } else dropQuote();
    if (!isDone(reply)) {
      const title = reply.refunded ? "تم الاسترجاع" : "تعذر التنفيذ";
      return tellInAlert(title, replyText(reply, "تعذر تنفيذ الطلب."));
    }
    if (reply.resumedAttempt) tellResumedOrder();
    return true;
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

/**
 * A reply that is done but names no order isn't refused: execute treats it as pending and must not
 * ask for a new price. The same goes for an uncertain one, which may have been placed.
 */
const isRefused = (reply: ReplyEnvelope) =>
  !readSmmOrder(reply.order) && !isDone(reply) && !isUncertain(reply);
