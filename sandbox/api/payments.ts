/*
 * Runs top-ups through a checkout: the client creates a payment under its own request id, opens
 * the session it gets back, then polls status until the payment is final. Create, status and
 * dismiss look the payment up by that id, and create returns a known one instead of opening
 * another. An account can have one open checkout at a time. Some fixed amounts trigger failures in
 * create.
 */
import { randomBytes } from "node:crypto";
import { number, text, type Body } from "../http/body";
import type { Call, Endpoints } from "../http/endpoints";
import { done, refuse, type Reply } from "../http/replies";
import type { Account } from "../state/accounts";
import {
  checkPayment,
  hasLeftCheckout,
  isFinal,
  leaveCheckout,
  openPayment,
  paymentsOf,
  type Payment,
} from "../state/payments";

/** With these amounts, starting a top-up fails. */
const REPLY_IS_LOST = 3000;
const TOO_MANY_ATTEMPTS = 6000;
const ANOTHER_IS_OPEN = 7000;

/**
 * The catalogue sends these limits to the client and create enforces the same two amounts, so they
 * cannot drift apart.
 */
const LIMITS = { minAmount: 500, maxAmount: 500000, decimalPlaces: 2 };
const PAGE = 20;

export const paymentEndpoints: Endpoints = {
  "POST /api/payments/mirvalo/catalog": ({ account }) => {
    const isNorth = account.region === "north";
    return done({
      available: isNorth,
      trackingAvailable: true,
      currency: "YER",
      ...LIMITS,
      reason: isNorth ? "" : "north_only",
      mode: "live",
      canCredit: true,
    });
  },

  "POST /api/payments/mirvalo/create": create,

  "POST /api/payments/mirvalo/status": ({ account, body }) => {
    const payment = find(account, body);
    // An unknown request id is answered with success and no payment, not with a refusal.
    if (!payment) return done();
    // Recorded before the check, so that checkPayment already sees the payer as gone from the
    // checkout.
    if (body.checkoutReturned === true) leaveCheckout(payment);
    checkPayment(account, payment);
    return paymentReply(payment);
  },

  "POST /api/payments/mirvalo/dismiss": ({ account, body }) => {
    const payment = find(account, body);
    if (!payment) return done();
    // A payment that is already paid is checked instead of cancelled, and a final one is left as
    // it is.
    if (payment.checkout === "paid") checkPayment(account, payment);
    else if (!isFinal(payment)) Object.assign(payment, { state: "cancelled", checkout: "left" });
    return paymentReply(payment);
  },

  "POST /api/payments/mirvalo/history": ({ account, body }) => {
    const payments = paymentsOf(account);
    // An unknown or missing reference gives -1 + 1 = 0, the first page. A reference at index 19
    // starts the next page at 20.
    const start = payments.findIndex(({ reference }) => reference === body.before) + 1;
    const page = payments.slice(start, start + PAGE);
    const hasMore = start + PAGE < payments.length;
    return done({ payments: page.map(paymentRecord), nextBefore: hasMore ? page.at(-1)?.reference : null });
  },
};

function create({ account, body, breakConnection }: Call): Reply {
  const known = find(account, body);
  // Comes before the validation, so a retry after a lost reply gets its payment back and is not
  // refused because of its own open checkout.
  if (known) return paymentReply(known);
  const requestId = text(body.requestId);
  const amount = number(body.amount);
  if (!/^[0-9a-f]{40}$/.test(requestId)) refuse("مرجع الطلب غير صالح.", { code: "PAYMENT_REQUEST_INVALID" });
  if (account.region !== "north") {
    refuse("الشحن متاح للحسابات الشمالية فقط.", { code: "PAYMENT_REGION_UNAVAILABLE", reason: "north_only" });
  }
  // Written as a negated range so that NaN is refused too. Both limits are allowed.
  if (!(amount >= LIMITS.minAmount && amount <= LIMITS.maxAmount)) {
    refuse("المبلغ خارج حدود الشحن.", { code: "PAYMENT_AMOUNT_INVALID" });
  }
  if (amount === TOO_MANY_ATTEMPTS) refuse("محاولات كثيرة خلال الساعة.", { code: "PAYMENT_RATE_LIMITED" });
  // Opens another payment of 4500 so that the check below refuses for a real reason. If one is
  // already open, none is added.
  if (amount === ANOTHER_IS_OPEN && !openPaymentOf(account)) {
    openPayment(account, randomBytes(20).toString("hex"), 4500);
  }
  if (openPaymentOf(account)) refuse("لديك عملية دفع مفتوحة.", { code: "PAYMENT_ALREADY_PENDING" });

  const payment = openPayment(account, requestId, amount);
  // The payment is stored by now, so a retry with the same request id finds it.
  if (amount === REPLY_IS_LOST) breakConnection();
  return paymentReply(payment);
}

/**
 * The mode is checked before the lookup, so create, status and dismiss refuse any mode but live.
 */
function find(account: Account, body: Body): Payment | undefined {
  if (body.mode !== "live") refuse("وضع الدفع غير متاح.", { code: "PAYMENT_UNAVAILABLE" });
  return paymentsOf(account).find(({ requestId }) => requestId === body.requestId);
}

/**
 * A payment stops blocking new ones once it is final or the payer has left its checkout, even if
 * its result is still open.
 */
function openPaymentOf(account: Account): Payment | undefined {
  return paymentsOf(account).find((payment) => !isFinal(payment) && !hasLeftCheckout(payment));
}

/** The checkout can be opened until the payer has left it. */
function paymentReply(payment: Payment): Reply {
  const canOpen = !isFinal(payment) && !hasLeftCheckout(payment);
  const session = canOpen ? { token: payment.token, environment: "prod" } : undefined;
  return done({ payment: paymentRecord(payment), session });
}

function paymentRecord(payment: Payment) {
  const { reference, requestId, state, amount, createdAt, credit } = payment;
  // In milliseconds, like createdAt. Both expiry fields are therefore numbers, while createdAt
  // itself is sent as an ISO string.
  const hour = 60 * 60 * 1000;
  return {
    ...{ reference, requestId, state, amount },
    publicReference: credit?.public_reference,
    balanceAfter: credit?.balance_after,
    credited: state === "credited",
    currency: "YER",
    paymentStatus: payment.checkout,
    createdAt: new Date(createdAt).toISOString(),
    retryAfterSeconds: 15,
    verifyAfterSeconds: 15,
    mode: "live",
    canCredit: true,
    checkoutClosed: hasLeftCheckout(payment),
    checkoutExpiresAt: createdAt + hour,
    trackingExpiresAt: createdAt + 24 * hour,
    trackingPaused: false,
  };
}
