/*
 * Serves the sandbox's fixed pages from memory and the files of its media folder from disk.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import fastifyStatic from "@fastify/static";
import type { FastifyInstance } from "fastify";

const PAGES = {
  "/sandbox": ["control.html", "text/html"],
  "/sandbox/checkout": ["checkout.html", "text/html"],
  "/sandbox/deposit": ["deposit.html", "text/html"],
  "/sandbox/style.css": ["style.css", "text/css"],
} as const;

export function servePages(server: FastifyInstance) {
  // `serveWebApp` registers the same plugin and needs its `sendFile`. Fastify throws if one server
  // gets a reply decorator twice, so this registration adds none.
  const media = { root: join(__dirname, "../media"), prefix: "/sandbox/media/", decorateReply: false };
  server.register(fastifyStatic, media);
  for (const [url, [file, type]] of Object.entries(PAGES)) {
    // Read once at startup: a missing file stops the start, and an edit shows only after a
    // restart.
    const page = readFileSync(join(__dirname, file), "utf8");
    server.get(url, (_request, reply) => reply.type(`${type}; charset=utf-8`).send(page));
  }
}
