import type { RequestOperation } from "../replies";

export const mirvaloApi = (request: RequestOperation) => ({
  getMirvaloCatalog: (body: object = {}) => request("/api/payments/mirvalo/catalog", body),
  createMirvaloPayment: (body: object) => request("/api/payments/mirvalo/create", body),
  getMirvaloPaymentStatus: (body: object) => request("/api/payments/mirvalo/status", body),
  dismissMirvaloPayment: (body: object) => request("/api/payments/mirvalo/dismiss", body),
  getMirvaloPayments: (body: object = {}) => request("/api/payments/mirvalo/history", body),
});
