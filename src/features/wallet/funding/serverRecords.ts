import { readNumber, toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asRecord, type Values } from "../../../lib/values";

/** What the server says about topping up. */
export interface FundingCatalog {
  /** Top-ups can start now. */
  available: boolean;
  /** The server can follow payments. */
  trackingAvailable: boolean | null;
  currency: string;
  /** Rials; NaN when the server names no limit. */
  minAmount: number;
  maxAmount: number;
  /** How many digits may follow the decimal point; null when the server says nothing usable. */
  decimalPlaces: number | null;
  /** Why top-ups aren't available. */
  reason: string;
  mode: string;
  canCredit: boolean;
}

/** One gateway payment. A field that is absent or of another type than here is left out. */
export interface FundingPayment {
  /** Identifies the payment in every list. */
  reference: string;
  publicReference?: number | string;
  /** The id that the phone gave the request. */
  requestId?: string;
  /** "created", "pending", "review", "failed", "cancelled" or "credited". */
  state?: string;
  /** Rials. */
  amount?: number | string;
  currency?: string;
  credited?: boolean;
  balanceAfter?: number | string;
  paymentStatus?: string;
  createdAt?: number | string;
  /** Null: make no more automatic checks. */
  retryAfterSeconds?: number | null;
  mode?: string;
  canCredit?: boolean;
  testVerified?: boolean;
  /** Closing the checkout doesn't decide the outcome. */
  checkoutClosed?: boolean;
  /** Epoch milliseconds. */
  checkoutExpiresAt?: number | null;
  trackingExpiresAt?: number | null;
  trackingPaused?: boolean;
  verifyAfterSeconds?: number;
}

/** Opens the gateway's checkout. Held in memory only. */
export interface CheckoutSession {
  token: string;
  environment: string;
}

export interface HistoryPage {
  payments: FundingPayment[];
  /** The cursor of the next page. */
  nextBefore: string | number | null;
}

const isText = (value: unknown) => typeof value === "string";
const isFlag = (value: unknown) => typeof value === "boolean";
const isNumber = (value: unknown) => typeof value === "number" && Number.isFinite(value);
const isNumeric = (value: unknown) => isNumber(value) || isText(value);
const isNumberOrNull = (value: unknown) => isNumber(value) || value === null;

const PAYMENT_FIELDS: Record<keyof FundingPayment, (value: unknown) => boolean> = {
  reference: isText,
  publicReference: isNumeric,
  requestId: isText,
  state: isText,
  amount: isNumeric,
  currency: isText,
  credited: isFlag,
  balanceAfter: isNumeric,
  paymentStatus: isText,
  createdAt: isNumeric,
  retryAfterSeconds: isNumberOrNull,
  mode: isText,
  canCredit: isFlag,
  testVerified: isFlag,
  checkoutClosed: isFlag,
  checkoutExpiresAt: isNumberOrNull,
  trackingExpiresAt: isNumberOrNull,
  trackingPaused: isFlag,
  verifyAfterSeconds: isNumber,
};

/** Keeps the fields that the app uses, if they have the right type. */
export function displayPayment(value: unknown): FundingPayment {
  const fields = asRecord(value);
  const known = Object.entries(PAYMENT_FIELDS).filter(([name, accepts]) => accepts(fields[name]));
  return { reference: "", ...Object.fromEntries(known.map(([name]) => [name, fields[name]])) };
}

export function readCatalog(reply: Values): FundingCatalog {
  const { decimalPlaces, minAmount, maxAmount } = reply;
  return {
    available: reply.available === true,
    trackingAvailable: typeof reply.trackingAvailable === "boolean" ? reply.trackingAvailable : null,
    currency: text(reply.currency),
    minAmount: isNumeric(minAmount) ? readNumber(minAmount) : NaN,
    maxAmount: isNumeric(maxAmount) ? readNumber(maxAmount) : NaN,
    decimalPlaces: typeof decimalPlaces === "number" ? decimalPlaces : null,
    reason: text(reply.reason),
    mode: text(reply.mode),
    canCredit: reply.canCredit !== false,
  };
}

export function readSession(value: unknown): CheckoutSession | null {
  if (!value) return null;
  const { token, environment } = asRecord(value);
  return { token: typeof token === "string" ? token : "", environment: text(environment) };
}

/** Returns null if the reply has no list of payments. Leaves out rows without a reference, which can't be told apart. */
export function readHistoryPage(reply: Values): HistoryPage | null {
  if (reply.success !== true || !Array.isArray(reply.payments)) return null;
  const { nextBefore } = reply;
  return {
    payments: reply.payments.map(displayPayment).filter((payment) => payment.reference),
    nextBefore: typeof nextBefore === "string" || typeof nextBefore === "number" ? nextBefore || null : null,
  };
}

export function paymentAmount(payment: FundingPayment): number {
  return toNumber(payment.amount);
}
