/*
 * Gets a price for what was typed and then pays it. The first step leaves a quote in the store,
 * and the second hands that quote to payOnce with callbacks that send it, look it up, judge the
 * reply and show the outcome. An outcome that is pending or open is kept as `uncertain`, which
 * blocks both steps until the order's fate is known.
 */
import { describeOrder } from "../../../../frame/describeOrder";
import { payOnce, type Outcome, type SentOutcome } from "../../../../frame/payOnce";
import { withUnit } from "../../../../lib/money";
import { text } from "../../../../lib/text";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import type { OrderState } from "../../../../services/orderState";
import { refusalReason, replyText, type ReplyEnvelope } from "../../../../services/replies";
import { showResumedOrder } from "../../showResumedOrder";
import { cleanFields, customerIn, ozmoFieldError, readQuantity } from "./inputs";
import { EXPIRED, safeOzmoUserMessage, UNCONFIRMED } from "./messages";
import { readOzmoOrder, type OzmoStoreOrder } from "./order";
import { isRefunded, storeOrderState } from "./outcome";
import { lookUp, STORE_SERVICE, type createOwnOrders } from "./ownOrders";
import { isExpired, readOzmoQuote } from "./quote";
import type { OzmoOwner, OzmoStore } from "./storeState";

/** An order only sends the quote's id. The server has the typed fields, so no password is stored on the phone. */
interface PaidQuote {
  quoteId: string;
}

/** The status of an order that has a price, and maybe a payment that the server hasn't finished yet. */
const NOT_PAID = "quoted";
const NOT_CONNECTED = "تعذر الاتصال بالسيرفر.";

export function createStorePaying(
  { snapshot, update, capture }: OzmoStore,
  { scope }: OzmoOwner,
  { showOrder, setTab }: ReturnType<typeof createOwnOrders>,
) {
  async function prepare(): Promise<void> {
    const { selected, busy, uncertain, quantity: typed, fields: typedFields } = snapshot();
    if (!selected || busy || uncertain) return;
    dismissKeyboard();
    const quantity = readQuantity(typed);
    const fields = cleanFields(selected.customFields, typedFields);
    // readQuantity gives null outside 1 to 20, so the fields are only checked once the quantity is
    // valid: "21" with an empty required field reports the quantity.
    const problem = quantity ? ozmoFieldError(selected.customFields, fields) : "الكمية من 1 إلى 20.";
    if (problem) {
      update({ message: problem });
      return;
    }
    const isStillHere = capture();
    update({ busy: "quote", message: "" });
    const reply = await API.ozmoStoreQuote({
      serviceId: selected.id,
      categoryId: selected.category.id,
      fields,
      quantity,
    });
    if (isStillHere()) {
      const quote = readOzmoQuote(reply);
      if (quote) update({ quote });
      else update({ message: reply.network_error ? NOT_CONNECTED : safeOzmoUserMessage(reply) });
    }
    // Outside the check above, as `busy` must also be cleared when the reply is dropped. Otherwise
    // neither a new price nor a payment could start.
    update({ busy: "" });
  }

  async function execute(): Promise<void> {
    const { selected, quote, busy, uncertain, quantity, fields } = snapshot();
    if (!selected || !quote || busy || uncertain) return;
    // A quote whose end is Infinity passes here. The server then decides, and its EXPIRED text
    // counts as a refusal.
    if (isExpired(quote)) {
      update({ quote: null, message: EXPIRED });
      return;
    }
    const isStillHere = capture();
    // An order that is still expanded belongs to an earlier customer.
    update({ busy: "pay", message: "", activeOrder: null });
    // Only the quote's id goes into the request. The summary comes from the form: quantity 3 is
    // added to the product's name, quantity 1 is not, and customerIn leaves out passwords. `check`
    // returns null for an order that is missing or still NOT_PAID, because that status doesn't
    // tell whether a payment is under way.
    await payOnce<PaidQuote>({
      scope,
      service: STORE_SERVICE,
      summary: {
        what: readQuantity(quantity) === 1 ? selected.name : `${selected.name} (الكمية ${quantity.trim()})`,
        forWhom: customerIn(selected.customFields, cleanFields(selected.customFields, fields)),
        price: withUnit(text(quote.finalAmountYER)),
      },
      request: { quoteId: quote.quoteId },
      quote: quote.quoteId,
      isWanted: isStillHere,
      send: ({ id, request }) => API.ozmoStoreExecute(request.quoteId, id),
      async check({ request }, { success }) {
        const { order } = await lookUp(request.quoteId);
        return order && order.status !== NOT_PAID ? { success, order } : null;
      },
      stateOf: storeOrderState,
      // The look-up comes first, as the user may leave while it runs. isStillHere is therefore
      // asked right before the store is changed, and the result is true only if the outcome was
      // shown.
      async show(outcome) {
        const order = outcome.kind === "unsent" ? null : await orderOf(outcome);
        return isStillHere() && show(outcome, order);
      },
    });
    update({ busy: "" });
  }

  function show(outcome: Outcome<PaidQuote>, order: OzmoStoreOrder | null): true {
    if (outcome.kind === "unsent") {
      update({ message: outcome.reason });
      return true;
    }
    const { kind, reply, isResumed } = outcome;
    const { id: openOrderId, request } = outcome.order;
    const isOpen = kind === "pending" || kind === "open";
    // Must come before showUnnamedOrder: for "done" the message here is empty and would wipe out
    // the one set there. Without an order the id stays empty, and inspectUncertain can still ask
    // by the quote's id.
    update({
      quote: null,
      uncertain: isOpen ? { quoteId: request.quoteId, orderId: order?.id ?? "", openOrderId } : null,
      message: nameResumed(outcome, outcomeMessage(kind, reply)),
    });
    if (order) showOrder(order);
    else if (kind === "done") showUnnamedOrder();
    // A reply with success counts as "done" even while the order is "processing", so that status
    // is excluded here.
    if (kind === "done" && isResumed && order?.status !== "processing") showResumedOrder();
    return true;
  }

  /** For an order that neither the reply nor the look-up contains: opens the list, which will contain it. */
  function showUnnamedOrder(): void {
    // setTab reads the list again if the tab changes or isHistoryRead is false. Resetting it first
    // makes the request happen even when the list is already open.
    update({ selected: null, isSheetOpen: false, isHistoryRead: false, message: "تم تنفيذ الطلب بنجاح." });
    setTab("orders");
  }

  return { prepare, execute };
}

/** If the reply only says that the order was carried out, looks the order up by its quote. */
async function orderOf({ kind, reply, order }: SentOutcome<PaidQuote>): Promise<OzmoStoreOrder | null> {
  const named = readOzmoOrder(reply.order);
  // Only "done" is worth a second request. In the other states an order missing from the reply
  // stays null, and show then relies on the message.
  return named || kind !== "done" ? named : ((await lookUp(order.request.quoteId)).order ?? null);
}

/** Names a resumed order, as the sheet may show another one. */
const nameResumed = ({ order, isResumed }: SentOutcome<PaidQuote>, message: string): string =>
  isResumed && message ? `${describeOrder(order)}:\n${message}` : message;

function outcomeMessage(state: OrderState, reply: ReplyEnvelope): string {
  switch (state) {
    case "refused":
      if (reply.notSubmitted === true) return replyText(reply, safeOzmoUserMessage(reply));
      // The empty fallback keeps an unknown text from adding that the service is unavailable. Out
      // of stock gives that text plus the refund sentence; an unknown error gives the refund
      // sentence alone.
      return isRefunded(reply)
        ? `${safeOzmoUserMessage(reply, "")} تم استرجاع مبلغ العملية.`.trim()
        : safeOzmoUserMessage(reply, "تعذر تأكيد الطلب. اطلب سعرًا جديدًا.");
    case "pending":
      return "الطلب قيد التحقق. راجع طلباتي، ولا تنشئ طلبًا بديلًا قبل التحقق.";
    case "open":
      // A reason that buyers may read goes before the warning. If there is none, trim removes the
      // space left in front of UNCONFIRMED.
      return `${refusalReason(reply) && safeOzmoUserMessage(reply, "")} ${UNCONFIRMED}`.trim();
    default:
      return "";
  }
}
