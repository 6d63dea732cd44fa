import { randomBytes } from "node:crypto";
import { allAccounts, perAccount, type Account } from "./accounts";
import { book, type OperationRow } from "./ledger";

/** One top-up through the payment gateway. */
export interface Payment {
  requestId: string;
  reference: string;
  token: string;
  amount: number;
  createdAt: number;
  /** What the payer has done; "unseen" until the checkout page opens. */
  checkout: "unseen" | "open" | "paid" | "refused" | "left";
  checks: number;
  state: "created" | "pending" | "failed" | "cancelled" | "credited";
  credit?: OperationRow;
}

/** The amount of a paid top-up chooses its outcome. Any other amount is credited at the first check. */
const CREDITED_AT_THIRD_CHECK = 5000;
const FAILS = 2000;

/** Newest first. */
export const paymentsOf = perAccount<Payment[]>(() => []);

export function openPayment(account: Account, requestId: string, amount: number): Payment {
  const payment: Payment = {
    requestId,
    reference: `MV-${randomBytes(8).toString("hex")}`,
    token: randomBytes(24).toString("hex"),
    amount,
    createdAt: Date.now(),
    checkout: "unseen",
    checks: 0,
    state: "created",
  };
  paymentsOf(account).unshift(payment);
  return payment;
}

export function isFinal({ state }: Payment): boolean {
  return state === "credited" || state === "failed" || state === "cancelled";
}

export function hasLeftCheckout({ checkout }: Payment): boolean {
  return checkout !== "unseen" && checkout !== "open";
}

export function paymentByToken(token: string): Payment | undefined {
  return allAccounts()
    .flatMap(paymentsOf)
    .find((payment) => payment.token === token);
}

/**
 * A caller that never opens the checkout page, such as a test, counts as having paid. Closing the page without a choice
 * doesn't.
 */
export function leaveCheckout(payment: Payment) {
  if (payment.checkout === "unseen") payment.checkout = "paid";
  if (payment.checkout === "open") payment.checkout = "left";
}

/** Asks the gateway about a payment after the payer has left the checkout. */
export function checkPayment(account: Account, payment: Payment) {
  if (isFinal(payment) || !hasLeftCheckout(payment)) return;
  payment.checks += 1;
  payment.state = "pending";
  if (payment.checkout === "refused") payment.state = "failed";
  if (payment.checkout !== "paid") return;
  if (payment.amount === FAILS) payment.state = "failed";
  else if (payment.amount !== CREDITED_AT_THIRD_CHECK || payment.checks >= 3) creditPayment(account, payment);
}

export function creditPayment(account: Account, payment: Payment) {
  if (isFinal(payment)) return;
  payment.state = "credited";
  payment.credit = book(account, {
    title: "شحن الرصيد عبر بوابة الدفع",
    category: "wallet",
    kind: "credit",
    amount: payment.amount,
  });
}
