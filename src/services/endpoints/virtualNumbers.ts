/*
 * Binds the quote, the order, its refresh and cancellation, and the order list to their server
 * paths, and returns what the given `request` returns.
 */
import type { RequestOperation } from "../replies";

type Id = string | number;

export const virtualNumbersApi = (request: RequestOperation) => ({
  virtualNumbersQuote: ({ serviceId, countryId }: { serviceId?: Id; countryId?: Id } = {}) =>
    request("/api/virtual-numbers/quote", { serviceId, countryId }),

  // The quote token is also the transaction id, so ordering twice from one quote sends the same
  // id.
  virtualNumbersOrder: (quoteToken: string) =>
    request("/api/virtual-numbers/order", { quoteToken, client_trx_id: quoteToken }),
  virtualNumbersRefresh: (orderId: Id) => request("/api/virtual-numbers/refresh", { orderId }),
  virtualNumbersCancel: (orderId: Id) => request("/api/virtual-numbers/cancel", { orderId }),
  virtualNumbersOrders: () => request("/api/virtual-numbers/orders"),
});
