import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import fastifyStatic from "@fastify/static";
import type { FastifyInstance } from "fastify";

export const RUNTIME_VERSION = "sv57-native-5";

const AREA = "/ota/sarvo/android";
export const CHANNEL = `${AREA}/${RUNTIME_VERSION}/production`;

/** scripts/makeUpdate.ts writes signed updates to this folder, ready for the content server. */
const UPDATES_FOLDER = join(__dirname, "../../updates");

export const readUpdatesFile = (path: string, folder = UPDATES_FOLDER) =>
  existsSync(join(folder, path)) ? readFileSync(join(folder, path), "utf8") : null;

/** Serves signed updates to expo-updates on a phone, as a real content server does. */
export function serveUpdateSource(server: FastifyInstance, folder = UPDATES_FOLDER) {
  server.get(`${CHANNEL}/update`, async ({ headers }, reply) => {
    if (headers["expo-protocol-version"] !== "1" || headers["expo-platform"] !== "android") {
      return reply.code(400).send("This is for the updates engine of Android phones.");
    }
    reply.headers({ "expo-protocol-version": "1", "cache-control": "no-cache" });
    const document = readUpdatesFile(`${CHANNEL}/update`, folder);
    const wantedId = /sv-update-id="([^"]*)"/.exec(String(headers["expo-extra-params"]))?.[1];
    const isWanted = !wantedId || document?.includes(`"id":"${wantedId}"`);
    // To expo-updates, a reply without a body means that there is no new update.
    if (!document || !isWanted || headers["expo-runtime-version"] !== RUNTIME_VERSION)
      return reply.code(204).send();
    return reply.type("multipart/mixed; boundary=sarvo-update").send(document);
  });

  server.register(
    async (files) => {
      files.setNotFoundHandler(async (_request, reply) => reply.code(404).send("Not found."));
      files.register(fastifyStatic, {
        root: join(folder, AREA, "files"),
        decorateReply: false,
        preCompressed: true,
      });
    },
    { prefix: `${AREA}/files` },
  );
}
