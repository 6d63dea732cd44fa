/*
 * Lists store products, prices an order as a quote, carries the quote out and reports on past
 * orders. The same stored order passes through these steps: quoting creates it with the status
 * quoted, execute checks and pays it, and the orders endpoint reads it back. Its quantity, fixed
 * at quoting, decides how execute ends.
 */
import { number, text } from "../http/body";
import type { Call, Endpoints } from "../http/endpoints";
import { done, refuse, type Reply } from "../http/replies";
import { STORE_PRODUCTS, storeCategories } from "../store/catalog";
import { payOrder, quoteOrder, storeOrderRecord, storeOrdersOf, type StoreOrder } from "../store/orders";

/** The quantity chooses an order's outcome. With any other quantity it succeeds. */
const ENDINGS = { refunded: 2, pending: 3, outOfStock: 4, cutAfterBooking: 5, expiredQuote: 6 };

const ORDERS_PER_PAGE = 10;

export const ozmoStoreEndpoints: Endpoints = {
  "POST /api/ozmostore/services": ({ body, origin }) => {
    // The cursor is an offset into the product list. Starting at 0 without a limit gives items 0
    // to 199, and nextCursor is "200" if more remain.
    const start = number(body.cursor);
    const end = start + (number(body.limit) || 200);
    return done({
      enabled: true,
      items: STORE_PRODUCTS.slice(start, end),
      categories: storeCategories(origin),
      nextCursor: end < STORE_PRODUCTS.length ? String(end) : null,
    });
  },

  "POST /api/ozmostore/quote": ({ account, body }) => {
    // The category must match as well as the id, so a product asked for under another category is
    // not found.
    const product =
      STORE_PRODUCTS.find(({ id, category }) => id === body.serviceId && category.id === body.categoryId) ??
      refuse("الخدمة غير متاحة.", {}, 404);
    const quantity = number(body.quantity);
    if (!Number.isInteger(quantity) || quantity < 1 || quantity > 20) refuse("الكمية غير صالحة.", {}, 400);
    const fields = (body.fields ?? {}) as Record<string, unknown>;
    // A required field that is blank counts as missing. The empty object above makes a request
    // without fields fail here in the same way.
    if (product.customFields.some(({ key, is_required }) => is_required && !text(fields[key]))) {
      refuse("راجع بيانات الخدمة المطلوبة.", {}, 400);
    }
    // Quantity 6 passes true here. Execute later refuses a quote whose expiresAt has passed.
    const order = quoteOrder(account, product, quantity, quantity === ENDINGS.expiredQuote);
    const { quoteId, amount: finalAmountYER, expiresAt } = order;
    return done({ quote: { quoteId, finalAmountYER, expiresAt } });
  },

  "POST /api/ozmostore/execute": execute,

  "POST /api/ozmostore/orders": ({ account, body }) => {
    const all = storeOrdersOf(account);
    const asked = text(body.orderId);
    // The quote id works too, as a client whose execute reply was cut may not know the order id.
    if (asked) {
      const found =
        all.find(({ id, quoteId }) => id === asked || quoteId === asked) ??
        refuse("تعذر تحميل الطلبات حاليًا.", {}, 404);
      // A pending order is delivered as soon as the app asks about it.
      if (found.status === "processing") found.status = "completed";
      return done({ orders: [storeOrderRecord(found)] });
    }
    // Quotes that were not carried out are left out before paging, so the cursor counts paid
    // orders. With 23 of them, cursor 20 returns the last three and a null nextCursor.
    const paid = all.filter(({ status }) => status !== "quoted");
    const start = number(body.cursor);
    const end = start + ORDERS_PER_PAGE;
    return done({
      orders: paid.slice(start, end).map(storeOrderRecord),
      nextCursor: end < paid.length ? String(end) : null,
    });
  },
};

/** A quote is carried out once. If it is sent again, the reply has the first order. */
function execute({ account, body, breakConnection }: Call): Reply {
  const order =
    storeOrdersOf(account).find(({ quoteId }) => quoteId === body.quoteId) ??
    refuse("انتهت صلاحية السعر. اطلب سعرًا جديدًا.", {}, 404);
  const { quantity, amount, expiresAt } = order;
  // An order past the quoted status skips the checks and the payment and goes straight to its
  // reply.
  if (order.status === "quoted") {
    // A quote that expires at this very millisecond is already too old.
    if (expiresAt <= Date.now()) refuse("انتهت صلاحية السعر. اطلب سعرًا جديدًا.", {}, 409);
    if (quantity === ENDINGS.outOfStock) {
      refuse("الخدمة غير متوفرة الآن.", { errorCode: "ozmostore_out_of_stock" }, 409);
    }
    // An amount equal to the balance is accepted.
    if (amount > account.balance) refuse("رصيدك غير كافٍ.", { errorCode: "user_wallet_insufficient" }, 400);
    const isPending = quantity === ENDINGS.pending;
    payOrder(
      account,
      order,
      quantity === ENDINGS.refunded ? "refunded" : isPending ? "processing" : "completed",
    );
    // Payment comes first, so the order exists even though the reply is cut, and sending the quote
    // again reports it.
    if (quantity === ENDINGS.cutAfterBooking) breakConnection();
  }
  return executeReply(order);
}

/**
 * Refunded and processing orders answer with success false, yet still carry the order record so
 * that the client can show it.
 */
function executeReply(placed: StoreOrder): Reply {
  const order = storeOrderRecord(placed);
  switch (placed.status) {
    case "refunded":
      return { success: false, RC: 5, refunded: true, error: "الخدمة غير متوفرة الآن.", order };
    case "processing":
      return { success: false, RC: 2, pending: true, error: "الطلب قيد المتابعة.", order };
    default:
      return done({ order });
  }
}
