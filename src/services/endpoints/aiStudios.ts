/*
 * Binds the image and video requests to one `request` function and returns its replies unchanged.
 * Bodies pass through as given.
 */
import type { RequestOperation } from "../replies";
import type { PaidOrder } from "./paidOrder";

export const aiStudiosApi = (request: RequestOperation) => ({
  quoteAiImage: (body: object = {}) => request("/api/images/quote", body),
  prepareAiImage: (body: object = {}) => request("/api/images/prepare", body),
  // Unlike its neighbours, this has no default body: the type requires a `client_trx_id`, which a
  // repeated attempt must reuse.
  createAiImage: <Order extends PaidOrder>(body: Order) => request("/api/images/create", body),
  checkAiImage: (body: object = {}) => request("/api/images/check", body),
  getAiImageHistory: (body: object = {}) => request("/api/images/history", body),

  getAiVideoCatalog: () => request("/api/video/catalog"),
  prepareAiVideo: (body: object = {}) => request("/api/video/prepare", body),
  // Needs a `client_trx_id` for the same reason as createAiImage.
  createAiVideo: <Order extends PaidOrder>(body: Order) => request("/api/video/create", body),
  checkAiVideo: (body: object = {}) => request("/api/video/check", body),
  getAiVideoHistory: (body: object = {}) => request("/api/video/history", body),
});
