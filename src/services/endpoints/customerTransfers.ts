import type { RequestOperation } from "../replies";

export const customerTransferApi = (request: RequestOperation) => ({
  previewCustomerTransfer: (body: object) => request("/api/customer-transfers/preview", body),
  executeCustomerTransfer: (body: object) => request("/api/customer-transfers/execute", body),
  statusCustomerTransfer: (body: object) => request("/api/customer-transfers/status", body),
});
