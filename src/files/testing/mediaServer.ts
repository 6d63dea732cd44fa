/*
 * Gives tests a real HTTP server, so that transfers run over actual connections. Each request is
 * recorded and then passed to the handler for its exact path, including any query.
 */
import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";

type Handler = (request: IncomingMessage, response: ServerResponse) => void;

/** A small server on this machine that records the requested paths. Paths without a handler get a 404. */
export async function startMediaServer(paths: Record<string, Handler>) {
  const requests: string[] = [];
  const server = createServer((request, response) => {
    const path = request.url ?? "";
    requests.push(path);
    const handler = paths[path] ?? ((_, missing) => missing.writeHead(404).end("missing"));
    handler(request, response);
  });
  // Port 0 lets the system choose a free one, which is known only once the server listens.
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  const { port } = server.address() as AddressInfo;
  return {
    requests,
    address: (path: string) => `http://127.0.0.1:${port}${path}`,
    stop() {
      // Otherwise a reply that a handler left open would keep the server from closing.
      server.closeAllConnections();
      server.close();
    },
  };
}

/**
 * Use ASCII content: the length is counted in characters, but the header means bytes.
 */
export const sendFile =
  (type: string, content = "content"): Handler =>
  (_, response) =>
    response.writeHead(200, { "content-type": type, "content-length": content.length }).end(content);
