/*
 * Starts the server on the local machine and records its address for the links that other modules
 * build.
 */
import type { AddressInfo } from "node:net";
import { ownAddress } from "./http/ownAddress";
import { createServer } from "./server";

async function start() {
  const server = createServer();
  await server.listen({ host: "127.0.0.1", port: Number(process.env.PORT ?? 8787) });
  // With `PORT` set to 0 the system picks a free port, so the real one is read back.
  const { port } = server.server.address() as AddressInfo;
  ownAddress.origin = `http://127.0.0.1:${port}`;
  console.info(`sandbox listening on ${ownAddress.origin}`);
}

start().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
});
