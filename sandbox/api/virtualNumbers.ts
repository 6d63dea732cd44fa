/*
 * Simulates renting phone numbers that receive a verification code. A quote adds a rental to the
 * account's list, an order books a debit and attaches `order` to that same rental, and later calls
 * find it by an ID built from the ledger row. The status isn't stored: it is worked out from the
 * country, the refresh count and the refund flag whenever it is needed. The country given at the
 * quote therefore decides the course of the purchase.
 */
import { randomBytes } from "node:crypto";
import { text, type Body } from "../http/body";
import type { Endpoints } from "../http/endpoints";
import { done, refuse } from "../http/replies";
import { perAccount, type Account } from "../state/accounts";
import { book, type OperationRow } from "../state/ledger";

/** The country chooses the outcome of a purchase. In any other country, the code arrives at the first refresh. */
const COUNTRIES = { codeAtSecondRefresh: "gh", neverACode: "us", withoutPrice: "id", cutAfterBooking: "ph" };

const SERVICES: Record<string, string> = {
  whatsapp_smsman: "واتساب",
  telegram: "تليجرام",
  google: "جوجل / Gmail",
  youtube: "يوتيوب",
  facebook: "فيسبوك",
  instagram: "انستجرام",
  tiktok: "تيك توك",
  snapchat: "سناب شات",
  twitter: "إكس / تويتر",
  imo: "IMO",
  yahoo: "Yahoo Mail",
  outlook: "Outlook",
  protonmail: "ProtonMail",
};

interface Rental {
  quoteToken: string;
  serviceId: string;
  countryId: string;
  price: number;
  /** Missing until the number is bought. */
  order?: {
    row: OperationRow;
    phoneNumber: string;
    refreshes: number;
    isRefunded: boolean;
    updatedAt: number;
  };
}

type Bought = Required<Rental>;

/** Newest first. */
const rentalsOf = perAccount<Rental[]>(() => []);
const countryNames = new Intl.DisplayNames("ar", { type: "region" });

export const virtualNumberEndpoints: Endpoints = {
  "POST /api/virtual-numbers/quote": ({ account, body }) => {
    const serviceId = text(body.serviceId);
    const countryId = text(body.countryId);
    // `countryNames.of` throws for a malformed region code, so the pattern must hold before a
    // rental stores the country.
    if (!SERVICES[serviceId] || !/^[a-z]{2}$/.test(countryId)) refuse("هذه الخدمة غير متاحة في هذه الدولة.");
    // Depends only on the ID's length and the country's first letter, so a repeated quote costs
    // the same. For "telegram" in "us", 8 * 37 + 117 * 11 = 1583, 1583 % 60 = 23 and 300 + 23 * 25
    // = 875.
    const price = 300 + ((serviceId.length * 37 + countryId.charCodeAt(0) * 11) % 60) * 25;
    const rental = { quoteToken: `number-${randomBytes(12).toString("hex")}`, serviceId, countryId, price };
    rentalsOf(account).unshift(rental);
    const { quoteToken } = rental;
    // Only the reply lacks the price. The rental keeps it, and an order still charges it.
    return done(countryId === COUNTRIES.withoutPrice ? { quoteToken } : { quoteToken, salePriceYER: price });
  },

  "POST /api/virtual-numbers/order": ({ account, body, breakConnection }) => {
    const rental =
      rentalsOf(account).find(({ quoteToken }) => quoteToken === body.quoteToken) ??
      refuse("انتهى عرض السعر.");
    // A token buys once. The order is attached before the connection is cut, so a retry with the
    // same token skips the booking and gets the same order.
    if (!rental.order) {
      if (rental.price > account.balance) refuse("رصيدك لا يكفي لشراء الرقم.");
      rental.order = buy(account, rental);
      if (rental.countryId === COUNTRIES.cutAfterBooking) breakConnection();
    }
    return done({ order: orderRecord(rental as Bought) });
  },

  "POST /api/virtual-numbers/refresh": ({ account, body }) => {
    const rental = find(account, body);
    // Counted before the record is built, so this very reply can already carry the code.
    rental.order.refreshes += 1;
    rental.order.updatedAt = Date.now();
    return done({ order: orderRecord(rental) });
  },

  "POST /api/virtual-numbers/cancel": ({ account, body }) => {
    const rental = find(account, body);
    // An order that is already refunded passes both checks below and gets the same reply, without
    // a second refund in the ledger.
    const status = statusOf(rental);
    if (status === "received") refuse("وصل الكود، فلا يمكن إلغاء الطلب.", { order: orderRecord(rental) });
    if (status === "waiting_sms") refundOrder(account, rental);
    return done({ order: orderRecord(rental), refunded: true });
  },

  "POST /api/virtual-numbers/orders": ({ account }) =>
    done({ orders: rentalsOf(account).filter(isBought).map(orderRecord) }),
};

function buy(account: Account, { serviceId, countryId, price }: Rental): Bought["order"] {
  const phoneNumber = `+${String(BigInt(`0x${randomBytes(8).toString("hex")}`)).slice(0, 11)}`;
  const row = book(account, {
    title: `رقم ${SERVICES[serviceId]} - ${countryNames.of(countryId.toUpperCase())}`,
    category: "virtual_number",
    kind: "debit",
    amount: price,
    target: phoneNumber,
  });
  return { row, phoneNumber, refreshes: 0, isRefunded: false, updatedAt: Date.now() };
}

function refundOrder(account: Account, { order, price }: Bought) {
  const { title, category, target } = order.row;
  book(account, { title: `استرجاع: ${title}`, category, kind: "refund", amount: price, target });
  // Changes the object that the account's list holds, so the next `statusOf` sees the refund.
  Object.assign(order, { isRefunded: true, updatedAt: Date.now() });
}

function statusOf({ countryId, order }: Bought): "waiting_sms" | "received" | "refunded" {
  // Must come first: otherwise refreshes after a cancellation could turn a refunded order into a
  // received one.
  if (order.isRefunded) return "refunded";
  // In "gh", one refresh gives 1 < 2 and the order still waits; the second gives 2 < 2, which is
  // false, and the code is there.
  const needed = countryId === COUNTRIES.codeAtSecondRefresh ? 2 : 1;
  return order.refreshes < needed || countryId === COUNTRIES.neverACode ? "waiting_sms" : "received";
}

function orderRecord(rental: Bought) {
  const { serviceId, countryId, price, order } = rental;
  const status = statusOf(rental);
  // Cut from the ledger reference, so every later record of the order shows the same code.
  const smsCode = status === "received" ? order.row.ref.slice(-6) : undefined;
  return {
    id: `vn-${order.row.ref}`,
    status,
    serviceTitle: SERVICES[serviceId],
    countryName: countryNames.of(countryId.toUpperCase()),
    phoneNumber: order.phoneNumber,
    smsCode,
    smsText: smsCode && `رمز التحقق الخاص بك هو ${smsCode}. لا تشاركه مع أحد.`,
    salePriceYER: price,
    canCancel: status === "waiting_sms",
    refundCreditedAt: order.isRefunded ? order.updatedAt : undefined,
    refreshAfterSeconds: 10,
    updatedAt: order.updatedAt,
  };
}

function find(account: Account, body: Body): Bought {
  const id = text(body.orderId);
  // Quotes that were never bought have no `order`, so they must go before the row is read.
  const bought = rentalsOf(account).filter(isBought);
  return bought.find(({ order }) => `vn-${order.row.ref}` === id) ?? refuse("لا يوجد طلب بهذا الرقم.");
}

const isBought = (rental: Rental): rental is Bought => rental.order !== undefined;
