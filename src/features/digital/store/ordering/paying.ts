import { payOnce, type Attempt } from "../../../../frame/payOnce";
import { withUnit } from "../../../../lib/money";
import { text } from "../../../../lib/text";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import { refusalReason, replyText, type ReplyEnvelope } from "../../../../services/replies";
import { tellResumedOrder } from "../../tellResumedOrder";
import { ozmoFieldError, readQuantity, type TypedFields } from "./inputs";
import { EXPIRED, safeOzmoUserMessage, UNCONFIRMED } from "./messages";
import { readOzmoOrder } from "./order";
import { orderIdentity } from "./orderIdentity";
import { isAboutOrder, payOutcome, type PayOutcome } from "./outcome";
import { lookUp, type createOwnOrders } from "./ownOrders";
import { isExpired, readOzmoQuote } from "./quote";
import type { OzmoOwner, OzmoStore } from "./storeState";

const NOT_CONNECTED = "تعذر الاتصال بالسيرفر.";

/** Asks for the price of an order and pays it. */
export function createPaying(
  { snapshot, update, capture }: OzmoStore,
  { scope }: OzmoOwner,
  { showOrder, setTab }: ReturnType<typeof createOwnOrders>,
) {
  async function prepare(): Promise<void> {
    const { selected, busy, uncertain, quantity: typed, fields: typedFields } = snapshot();
    if (!selected || busy || uncertain) return;
    const quantity = readQuantity(typed);
    const problem = quantity ? ozmoFieldError(selected.customFields, typedFields) : "الكمية من 1 إلى 20.";
    if (problem) {
      update({ message: problem });
      return;
    }
    dismissKeyboard();
    const isStillHere = capture();
    update({ busy: "quote", message: "" });
    const reply = await API.ozmoStoreQuote({
      serviceId: selected.id,
      categoryId: selected.category.id,
      fields: trimmed(typedFields),
      quantity,
    });
    if (isStillHere()) {
      const quote = readOzmoQuote(reply);
      if (quote) update({ quote });
      else update({ message: reply.network_error ? NOT_CONNECTED : safeOzmoUserMessage(reply) });
    }
    update({ busy: "" });
  }

  async function execute(): Promise<void> {
    const { selected, quote, busy, uncertain, quantity, fields } = snapshot();
    if (!selected || !quote || busy || uncertain) return;
    if (isExpired(quote)) {
      update({ quote: null, message: EXPIRED });
      return;
    }
    const isStillHere = capture();
    const order = orderIdentity(selected, quantity, fields);
    // What stood open belongs to an earlier customer.
    update({ busy: "pay", message: "", activeOrder: null });
    await payOnce({
      scope,
      order,
      price: withUnit(text(quote.finalAmountYER)),
      quote: quote.quoteId,
      isWanted: isStillHere,
      isAboutOrder,
      send: (attempt) => API.ozmoStoreExecute(attempt.quote, attempt.id),
      async tell(reply, attempt) {
        const whole = attempt ? await withOrder(reply, attempt) : reply;
        return isStillHere() && tell(whole, order, attempt);
      },
    });
    update({ busy: "" });
  }

  function tell(reply: ReplyEnvelope, sameOrder: unknown, attempt?: Attempt): boolean {
    if (!attempt) {
      update({ message: replyText(reply, "") });
      return true;
    }
    const outcome = payOutcome(reply);
    const order = readOzmoOrder(reply.order);
    const isOpen = outcome === "pending" || outcome === "uncertain";
    update({
      quote: null,
      uncertain: isOpen
        ? { quoteId: attempt.quote, orderId: order?.id ?? "", sameOrder, attemptId: attempt.id }
        : null,
      message: outcomeMessage(outcome, reply),
    });
    if (order) showOrder(order);
    else if (outcome === "done") showUnnamedOrder();
    if (outcome === "done" && reply.resumedAttempt) tellResumedOrder();
    // What still runs is settled by the look-up that tells its end.
    return !isOpen;
  }

  /** It was carried out, and that is all that is known: the list has the order. */
  function showUnnamedOrder(): void {
    update({ selected: null, isSheetOpen: false, isHistoryRead: false, message: "تم تنفيذ الطلب بنجاح." });
    setTab("orders");
  }

  return { prepare, execute };
}

/** The answer may say only that the order was carried out. Then the look-up of its own quote has the order. */
async function withOrder(reply: ReplyEnvelope, { quote }: Attempt): Promise<ReplyEnvelope> {
  const isNamed = readOzmoOrder(reply.order) !== null;
  return isNamed || payOutcome(reply) !== "done" ? reply : { ...reply, order: (await lookUp(quote)).order };
}

function outcomeMessage(outcome: PayOutcome, reply: ReplyEnvelope): string {
  switch (outcome) {
    case "refunded":
      return `${safeOzmoUserMessage(reply, "")} تم استرجاع مبلغ العملية.`.trim();
    case "pending":
      return "الطلب قيد التحقق. راجع طلباتي، ولا تنشئ طلبًا بديلًا قبل التحقق.";
    case "rejected":
      return safeOzmoUserMessage(reply, "تعذر تأكيد الطلب. اطلب سعرًا جديدًا.");
    case "uncertain":
      return `${refusalReason(reply) && safeOzmoUserMessage(reply, "")} ${UNCONFIRMED}`.trim();
    default:
      return "";
  }
}

const trimmed = (fields: TypedFields): TypedFields =>
  Object.fromEntries(Object.entries(fields).map(([key, typed]) => [key, typed.trim()]));
