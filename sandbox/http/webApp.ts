import { existsSync } from "node:fs";
import { join } from "node:path";
import fastifyStatic from "@fastify/static";
import type { FastifyInstance } from "fastify";

const WEB_APP = process.env.WEB_APP_FOLDER ?? join(__dirname, "../../dist");

/** The built browser app on the same address; a path that names no file is a screen of the app. */
export function serveWebApp(server: FastifyInstance) {
  server.register(fastifyStatic, { root: WEB_APP, wildcard: true });
  server.setNotFoundHandler(async (request, reply) => {
    if (request.method !== "GET" || request.url.startsWith("/sandbox/"))
      return reply.code(404).send("Not found.");
    if (!existsSync(join(WEB_APP, "index.html"))) {
      return reply
        .code(404)
        .type("text/plain; charset=utf-8")
        .send("The app is not built yet: run npm start.");
    }
    return reply.sendFile("index.html");
  });
}
