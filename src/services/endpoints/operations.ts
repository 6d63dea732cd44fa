import type { RequestOperation } from "../replies";

export const operationsApi = (request: RequestOperation) => ({
  financeReport: (query: object) => request("/api/finance/report", query),
  /** Asks the provider how an order stands. */
  operationStatus: (operation: object) => request("/api/operations/status", operation),
});
