import { asRecord } from "../../../lib/values";
import type { ReplyEnvelope } from "../../../services/replies";
import { isRequestId } from "./pendingRecord";
import { paymentAmount, displayPayment, type FundingPayment } from "./serverRecords";

const STATES = new Set(["created", "pending", "review", "failed", "cancelled", "credited"]);
const TEST_STATES = new Set(["test_paid", "test_closed"]);

/** A payment of the gateway's test mode moves no money. */
export function isTestPayment({ mode, canCredit, testVerified, state = "" }: FundingPayment): boolean {
  return mode === "test" || canCredit === false || testVerified === true || TEST_STATES.has(state);
}

/**
 * Returns the reply's payment, or null if the server has none. Throws the text to show if the payment is inconsistent
 * or belongs to another request.
 */
export function verifiedPayment(reply: ReplyEnvelope, requestId?: string): FundingPayment | null {
  if (reply.success !== true) {
    throw new Error("تعذّر تأكيد حالة الدفع. احتفظ بمرجع العملية وتحقق لاحقًا.");
  }
  if (!reply.payment) return null;
  if (requestId && asRecord(reply.payment).requestId !== requestId) {
    throw new Error("تعذّر مطابقة مرجع الدفع.");
  }
  const payment = displayPayment(reply.payment);
  const { reference, currency, state = "", credited } = payment;
  const isConsistent =
    !isTestPayment(payment) &&
    reference.length > 0 &&
    reference.length <= 64 &&
    currency === "YER" &&
    paymentAmount(payment) > 0 &&
    STATES.has(state) &&
    credited === (state === "credited");
  if (!isConsistent) throw new Error("تعذّر تأكيد بيانات الدفع.");
  return payment;
}

export const isCredited = ({ state, credited }: FundingPayment) => state === "credited" && credited === true;
export const isRefused = ({ state, credited }: FundingPayment) =>
  (state === "failed" || state === "cancelled") && credited === false;

/** Nothing more can change for the payment. */
export function isPaymentFinal(payment: FundingPayment | null): boolean {
  return payment !== null && payment.mode !== "test" && (isCredited(payment) || isRefused(payment));
}

/** True if the phone can follow the payment. A record with a malformed request id couldn't be read back. */
export function isOpenPayment(payment: FundingPayment): payment is FundingPayment & { requestId: string } {
  return !payment.checkoutClosed && !isPaymentFinal(payment) && isRequestId(payment.requestId);
}

/** When the automatic checks end, or null if the server sets no limit. */
function trackingLimit({ trackingExpiresAt, checkoutExpiresAt }: FundingPayment): number | null {
  const limit = trackingExpiresAt ?? checkoutExpiresAt;
  return Number.isSafeInteger(limit) ? Number(limit) : null;
}

export function automaticPaymentCheckAllowed(payment: FundingPayment | null, now = Date.now()): boolean {
  if (!payment) return true;
  return payment.trackingPaused !== true && now < (trackingLimit(payment) ?? Infinity);
}

/** The pause that the server asks for between checks. */
export function retryDelayMs({ retryAfterSeconds }: FundingPayment): number {
  return Math.max(15, retryAfterSeconds || 30) * 1000;
}

/** Each payment once: at its first position, with its last version. */
export function uniquePayments(payments: readonly FundingPayment[]): FundingPayment[] {
  return [...new Map(payments.map((payment) => [payment.reference, payment])).values()];
}
