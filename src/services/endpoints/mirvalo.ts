/*
 * Binds the Mirvalo payment requests to one `request` function and returns its replies unchanged.
 */
import type { RequestOperation } from "../replies";
import type { PaidOrder } from "./paidOrder";

export const mirvaloApi = (request: RequestOperation) => ({
  getMirvaloCatalog: (body: object = {}) => request("/api/payments/mirvalo/catalog", body),
  // The required `requestId` is the payment's idempotency key, so a repeated attempt must send the
  // same one.
  createMirvaloPayment: <Order extends PaidOrder<"requestId">>(body: Order) =>
    request("/api/payments/mirvalo/create", body),
  getMirvaloPaymentStatus: (body: object) => request("/api/payments/mirvalo/status", body),
  dismissMirvaloPayment: (body: object) => request("/api/payments/mirvalo/dismiss", body),
  getMirvaloPayments: (body: object = {}) => request("/api/payments/mirvalo/history", body),
});
