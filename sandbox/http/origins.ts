/*
 * Lets pages from any origin call the server: replies get the CORS headers, and preflight requests
 * are answered before they reach a route.
 */
import type { FastifyInstance } from "fastify";

/**
 * A browser blocks a cross-origin request with a custom header that is missing here.
 */
const REQUEST_HEADERS =
  "Content-Type, Cache-Control, Authorization, X-Signature, X-Body-Hash, X-Nonce, X-Timestamp, X-Client-Id, X-Upload-Token, Range, If-Range";
/**
 * Scripts from another origin can read these reply headers only because they are named.
 */
const REPLY_HEADERS =
  "x-order-id, x-chars, x-billable-characters, x-price, content-disposition, content-range, etag";

/** The app's development page is served from another port. */
export function allowOtherOrigins(server: FastifyInstance) {
  server.addHook("onRequest", async (request, reply) => {
    reply.header("access-control-allow-origin", "*").header("access-control-expose-headers", REPLY_HEADERS);
    if (request.method !== "OPTIONS") return;
    return reply
      .header("access-control-allow-headers", REQUEST_HEADERS)
      .header("access-control-allow-methods", "GET, POST, PUT")
      .header("access-control-max-age", "600")
      .code(204)
      .send();
  });
}
