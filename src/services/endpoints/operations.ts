import type { RequestOperation } from "../replies";

export const operationsApi = (request: RequestOperation) => ({
  financeReport: (query: object) => request("/api/finance/report", query),
  /** Asks the provider for an order's status. */
  operationStatus: (operation: object) => request("/api/operations/status", operation),
});
