/*
 * Binds the preview, execution and status requests of customer transfers to `request`; execution
 * requires an `intentToken`, which serves as the order's idempotency key.
 */
import type { RequestOperation } from "../replies";
import type { PaidOrder } from "./paidOrder";

export const customerTransferApi = (request: RequestOperation) => ({
  previewCustomerTransfer: (body: object) => request("/api/customer-transfers/preview", body),
  executeCustomerTransfer: <Order extends PaidOrder<"intentToken">>(body: Order) =>
    request("/api/customer-transfers/execute", body),
  statusCustomerTransfer: (body: object) => request("/api/customer-transfers/status", body),
});
