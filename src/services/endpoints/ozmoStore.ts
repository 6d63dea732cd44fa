/*
 * Binds the OzmoStore requests for services, quotes and orders to one `request` function.
 */
import type { RequestOperation } from "../replies";

export const ozmoStoreApi = (request: RequestOperation) => ({
  ozmoStoreServices: (body: object = {}) => request("/api/ozmostore/services", body),
  ozmoStoreQuote: (body: object = {}) => request("/api/ozmostore/quote", body),
  ozmoStoreExecute: (quoteId: string, client_trx_id: string) =>
    request("/api/ozmostore/execute", { quoteId, client_trx_id }),

  /** One order, or a page of all. */
  ozmoStoreOrders(orderId: string | number | null = null, cursor: string | number | null = null) {
    // An order id wins over a cursor. With neither, the body is empty and no position is given.
    return request("/api/ozmostore/orders", orderId ? { orderId } : cursor ? { cursor } : {});
  },
});
