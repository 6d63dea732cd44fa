import type { AddressInfo } from "node:net";
import { createServer } from "./server";

async function start() {
  const server = createServer();
  await server.listen({ host: "127.0.0.1", port: Number(process.env.PORT ?? 8787) });
  const { port } = server.server.address() as AddressInfo;
  console.info(`sandbox listening on http://127.0.0.1:${port}`);
}

start().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
});
