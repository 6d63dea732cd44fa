import { sha256 } from "@noble/hashes/sha2.js";
import { bytesToHex, utf8ToBytes } from "@noble/hashes/utils.js";
import { mayPay } from "../../../../frame/mayPay";
import { dismissKeyboard } from "../../../../platform/keyboard";
import { API } from "../../../../services/api";
import { paidAttempt } from "../../../../services/paidAttempts";
import { replyText, type ReplyEnvelope } from "../../../../services/replies";
import { stableStringify } from "../../../../services/requests/canonicalJson";
import { captureOwner } from "../../../../services/session/owner";
import { tellResumedOrder } from "../../tellResumedOrder";
import { ozmoFieldError, readQuantity, type TypedFields } from "./inputs";
import { EXPIRED, safeOzmoUserMessage, UNCONFIRMED } from "./messages";
import { readOzmoOrder } from "./order";
import { isAboutOrder, payOutcome, type PayOutcome } from "./outcome";
import type { createOwnOrders } from "./ownOrders";
import { isExpired, readOzmoQuote, type OzmoStoreQuote } from "./quote";
import type { OzmoOwner, OzmoStore } from "./storeState";

const NOT_CONNECTED = "تعذر الاتصال بالسيرفر.";

/** Asks for the price of an order and pays it. */
export function createPaying(
  { snapshot, update, capture }: OzmoStore,
  { scope }: OzmoOwner,
  { bringUpToDate, showOrder, setTab }: ReturnType<typeof createOwnOrders>,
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
    const sameOrder = [
      "ozmostore",
      selected.category.id,
      selected.id,
      readQuantity(quantity),
      hashOf(fields),
    ];
    update({ busy: "pay", message: "" });
    await pay(quote, sameOrder).finally(() => update({ busy: "" }));
  }

  async function pay(quote: OzmoStoreQuote, sameOrder: unknown): Promise<void> {
    const owner = captureOwner();
    const isStillHere = capture();
    if (!(await mayPay(scope, sameOrder)) || !isStillHere()) return;

    // After a lost reply, the quote of the first try.
    let { quoteId } = quote;
    const { reply, markSeen } = await paidAttempt(
      scope,
      sameOrder,
      (requestId, confirmed) => {
        quoteId = confirmed;
        return API.ozmoStoreExecute(confirmed, requestId);
      },
      { isAboutOrder, quote: quoteId },
    );
    if (owner.isCurrent()) bringUpToDate();
    if (!isStillHere()) return;

    const outcome = payOutcome(reply);
    if (outcome === "unsent") {
      update({ message: replyText(reply, "") });
      return;
    }
    const order = readOzmoOrder(reply.order);
    const isOpen = outcome === "pending" || outcome === "uncertain";
    update({
      quote: null,
      uncertain: isOpen ? { quoteId, orderId: order?.id ?? "", sameOrder } : null,
      message: outcomeMessage(outcome, reply),
    });
    if (order) showOrder(order);
    else if (outcome === "done") showUnnamedOrder();
    if (outcome === "done" && reply.resumedAttempt) tellResumedOrder();
    if (!isOpen) await markSeen();
  }

  /** The answer said only that it was carried out: the list has the order. */
  function showUnnamedOrder(): void {
    update({ selected: null, isSheetOpen: false, isHistoryRead: false, message: "تم تنفيذ الطلب بنجاح." });
    setTab("orders");
  }

  return { prepare, execute };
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
      return UNCONFIRMED;
    default:
      return "";
  }
}

const trimmed = (fields: TypedFields): TypedFields =>
  Object.fromEntries(Object.entries(fields).map(([key, typed]) => [key, typed.trim()]));

/** Tells one order from another without keeping what was typed: that may be a password. */
function hashOf(fields: TypedFields): string {
  const filled = Object.entries(trimmed(fields)).filter(([, typed]) => typed);
  return bytesToHex(sha256(utf8ToBytes(stableStringify(Object.fromEntries(filled)) ?? "")));
}
