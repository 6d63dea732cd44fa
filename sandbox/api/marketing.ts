/*
 * Takes marketing orders from quote to delivery. A quote fixes the service, link, quantity and
 * amount, and an order copies them from the quote instead of the request. Status, cancel and
 * refill then look the order up by its id and change it through the shared order functions.
 * Repeated order, cancel and refill requests are answered from the order's present state, so a
 * phone can resend them after a lost answer.
 */
import { randomBytes } from "node:crypto";
import { number, text, type Body } from "../http/body";
import type { Call, Endpoints } from "../http/endpoints";
import { done, refuse, type Reply } from "../http/replies";
import { findMarketingService, MARKETING_CATALOG } from "../marketing/catalog";
import {
  canRefill,
  canStop,
  marketingOrdersOf,
  deliverMore,
  orderRecord,
  placeOrder,
  startRefill,
  stopOrder,
  type MarketingOrder,
  type NewMarketingOrder,
} from "../marketing/orders";
import { perAccount, type Account } from "../state/accounts";
import { toMoney } from "../state/ledger";

/** The last two digits of the quantity choose the outcome of an order. */
const ENDINGS = { slowQuote: "07", cutAfterBooking: "08", refunded: "09" };

/**
 * Carries what placing an order needs apart from the request id, which arrives with the order
 * itself.
 */
interface Quote extends Omit<NewMarketingOrder, "requestId"> {
  quoteId: string;
}

const quotesOf = perAccount<Quote[]>(() => []);

export const marketingEndpoints: Endpoints = {
  "POST /api/smm/catalog": () => done({ categories: MARKETING_CATALOG }),

  "POST /api/smm/quote": ({ account, body, delayAnswer }) => {
    const service = findMarketingService(number(body.serviceId)) ?? refuse("هذه الخدمة لم تعد متاحة.");
    const link = text(body.link) || refuse("الرابط مطلوب.");
    const quantity = number(body.quantity);
    // Both limits are allowed quantities, and fractions are refused.
    if (!Number.isInteger(quantity) || quantity < service.min || quantity > service.max) {
      refuse("الكمية خارج حدود الخدمة.");
    }
    // At 1500 per 1000, a quantity of 250 costs 375.
    const amount = toMoney((service.pricePer1000YER * quantity) / 1000);
    const quote = { quoteId: `smm-quote-${randomBytes(8).toString("hex")}`, service, link, quantity, amount };
    quotesOf(account).push(quote);
    // The quote is stored before the delay is asked for, so it exists even if the phone stops
    // waiting.
    if (endsWith(quantity, ENDINGS.slowQuote)) delayAnswer(3000);
    return done({ quoteId: quote.quoteId, serviceName: service.name, quantity, amountYER: amount });
  },

  "POST /api/smm/order": order,

  "POST /api/smm/status": ({ account, body }) => {
    const found = find(account, body);
    // Runs before the record is built, so the answer shows its effect. The orders list doesn't do
    // this.
    deliverMore(found);
    return done({ order: orderRecord(found) });
  },

  "POST /api/smm/orders": ({ account, body }) => {
    const all = marketingOrdersOf(account);
    const offset = Math.max(0, number(body.offset));
    const orders = all.slice(offset, offset + (number(body.limit) || 20));
    // With 25 orders and an offset of 20, five are returned, nextOffset is 25 and hasMore is
    // false.
    const nextOffset = offset + orders.length;
    return done({ orders: orders.map(orderRecord), hasMore: nextOffset < all.length, nextOffset });
  },

  "POST /api/smm/cancel": ({ account, body }) => {
    const found = find(account, body);
    if (canStop(found)) stopOrder(account, found);
    else if (!found.refunded) refuse("لا يمكن إيقاف هذا الطلب الآن.", { order: orderRecord(found) });
    return done({ order: orderRecord(found), refunded: true });
  },

  "POST /api/smm/refill": ({ account, body }) => {
    const found = find(account, body);
    if (canRefill(found)) startRefill(found);
    else if (!found.isRefillPending) refuse("إعادة التعبئة غير متاحة الآن.", { order: orderRecord(found) });
    return done({ order: orderRecord(found), pending: true });
  },
};

function order({ account, body, breakConnection }: Call): Reply {
  const requestId = text(body.requestId) || refuse("معرّف الطلب مفقود.");
  const known = marketingOrdersOf(account).find((placed) => placed.requestId === requestId);
  // Answered before the quote and balance are looked at, because the first request may have used
  // up the balance that a repeat would be tested against.
  if (known) return orderReply(known);

  const quote =
    quotesOf(account).find(({ quoteId }) => quoteId === body.quoteId) ?? refuse("انتهى عرض السعر.");
  if (quote.amount > account.balance) refuse("رصيدك لا يكفي لهذا الطلب.");
  const placed = placeOrder(account, { ...quote, requestId });
  // A quantity such as 1009 is placed and stopped at once, so the reply is built from the order as
  // the stop left it.
  if (endsWith(quote.quantity, ENDINGS.refunded)) stopOrder(account, placed, true);
  // The order already carries the request id, so a retry finds it above instead of placing
  // another.
  if (endsWith(quote.quantity, ENDINGS.cutAfterBooking)) breakConnection();
  return orderReply(placed);
}

function orderReply(placed: MarketingOrder): Reply {
  const record = { order: orderRecord(placed) };
  if (placed.status !== "refunded") return done(record);
  const error = "لم يقبل المزود الطلب، وأُعيد المبلغ إلى رصيدك.";
  return { success: false, RC: 5, error, refunded: true, ...record };
}

function find(account: Account, body: Body): MarketingOrder {
  const id = text(body.orderId);
  // The refusal throws, so callers always get an order.
  return marketingOrdersOf(account).find((placed) => placed.id === id) ?? refuse("لا يوجد طلب بهذا الرقم.");
}

const endsWith = (quantity: number, ending: string) => String(quantity).endsWith(ending);
