/*
 * Binds the SMM catalogue, quote and order requests to one `request` function, building each body
 * from named fields.
 */
import type { RequestOperation } from "../replies";

type Id = string | number;

export const smmApi = (request: RequestOperation) => ({
  // Only null leaves the category out; an id of 0 is still sent.
  getSmmCatalog: (categoryId: Id | null = null) =>
    request("/api/smm/catalog", categoryId === null ? {} : { categoryId }),

  createSmmQuote: ({
    serviceId,
    link,
    quantity,
  }: { serviceId?: Id; link?: string; quantity?: number } = {}) =>
    request("/api/smm/quote", { serviceId, link, quantity }),

  // The caller's `requestId` is also sent as `client_trx_id`, so both keys stay the same when an
  // order is repeated.
  createSmmOrder: ({ quoteId, requestId }: { quoteId: string; requestId: string }) =>
    request("/api/smm/order", { quoteId, requestId, client_trx_id: requestId }),

  getSmmOrderStatus: (orderId: Id) => request("/api/smm/status", { orderId }),

  getSmmOrders: ({ limit = 20, offset = 0 }: { limit?: number; offset?: number } = {}) =>
    request("/api/smm/orders", { limit, offset }),

  cancelSmmOrder: (orderId: Id) => request("/api/smm/cancel", { orderId }),
  refillSmmOrder: (orderId: Id) => request("/api/smm/refill", { orderId }),
});
