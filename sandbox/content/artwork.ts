import { join } from "node:path";
import fastifyStatic from "@fastify/static";
import type { FastifyInstance } from "fastify";

/**
 * The content server's pictures for the catalogues of digital services. Their addresses follow the pattern that the app
 * requires.
 */
export function serveArtwork(server: FastifyInstance) {
  const root = join(__dirname, "digital-catalog");
  server.register(fastifyStatic, { root, prefix: "/digital-catalog/", decorateReply: false });
}
