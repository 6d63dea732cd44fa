/*
 * Assembles the sandbox server by letting each module register its part on one fastify instance.
 * Body parsing is set up first, then the routes, and finally the demo accounts are opened. The
 * server is returned without listening, so the caller decides on the port.
 */
import fastify from "fastify";
import { serveResults } from "./ai/files";
import { serveUploads } from "./ai/uploads";
import { serveApi } from "./http/api";
import { allowOtherOrigins } from "./http/origins";
import { serveWebApp } from "./http/webApp";
import { serveCheckout } from "./control/checkout";
import { serveControl } from "./control/control";
import { serveDeposits } from "./control/deposit";
import { serveEvents } from "./control/events";
import { servePages } from "./control/pages";
import { serveArtwork } from "./content/artwork";
import { serveUpdates } from "./content/updates";
import { serveUpdateSource } from "./content/updateSource";
import { openDemoAccounts } from "./fixtures/demoAccounts";

export function createServer() {
  // In bytes, so bodies of up to 30 MB are accepted.
  const server = fastify({ bodyLimit: 30_000_000 });
  // Bodies are signed as text and read as JSON later, whatever content type they claim.
  server.removeAllContentTypeParsers();
  // Passes the text on unparsed, because parsing and writing JSON again could change the bytes
  // that were signed.
  server.addContentTypeParser("*", { parseAs: "string" }, (_request, body, next) => next(null, body));

  allowOtherOrigins(server);
  serveApi(server);
  servePages(server);
  serveControl(server);
  serveCheckout(server);
  serveDeposits(server);
  serveEvents(server);
  serveArtwork(server);
  serveUpdates(server);
  serveUpdateSource(server);
  serveUploads(server);
  serveResults(server);
  serveWebApp(server);

  openDemoAccounts();
  return server;
}
