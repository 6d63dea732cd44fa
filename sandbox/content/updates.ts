/*
 * Answers requests for the update pointer and the latest release with a document chosen by name.
 * `published` holds the current name of each, and a request looks it up when it arrives, so a
 * change works without a restart. The named cases build on one complete document and replace only
 * the fields that matter to them.
 */
import { setTimeout as wait } from "node:timers/promises";
import type { FastifyInstance } from "fastify";
import type { Reply } from "../http/replies";
import { CHANNEL, readUpdatesFile, RUNTIME_VERSION } from "./updateSource";

/** What the content server has published for all phones. The control page changes it. */
export const published = { pointer: "none", release: "none" };

const EMBEDDED_UPDATE_ID = "00000000-0000-4000-8000-000000000001";

function pointer(change: object = {}): Reply {
  return {
    schemaVersion: 1,
    applicationId: "com.sarvo.agent",
    platform: "android",
    runtimeVersion: RUNTIME_VERSION,
    channel: "production",
    updateId: "7d0f6c52-3b0a-4a55-9d3e-5f0c6a1b2c3d",
    previousUpdateId: null,
    commit: "0123456789abcdef0123456789abcdef01234567",
    publishedAt: "2026-12-30T10:00:00.000Z",
    sizeBytes: 3_400_000,
    generation: 5,
    rollout: { percentage: 100, audience: "all" },
    ...change,
  };
}

function release(change: object = {}): Reply {
  return {
    RC: 1,
    versionCode: 58,
    versionName: "2.4.0",
    apkUrl: "https://content.sarvo.example/releases/sarvo-2.4.0.apk",
    apkAbi: "universal",
    packageName: "com.sarvo.agent",
    apkSizeBytes: 48 * 1024 * 1024,
    title: "سارفو 2.4",
    subtitle: "أسرع في السداد وأوضح في السجل",
    notes: ["سداد أسرع على الشبكات الضعيفة", "إصلاحات في دفتر الديون"],
    changelog: "بحث أسرع في الباقات\nإيصالات أوضح",
    ...change,
  };
}

/**
 * Reads the file at each call, so an update signed while the server runs is found. Gives null as
 * long as there is no file.
 */
function readSignedPointer(): Reply | null {
  const text = readUpdatesFile(`${CHANNEL}/pointer.json`);
  return text === null ? null : (JSON.parse(text) as Reply);
}

/** Each returns a document, an HTTP status without a body, or a text that isn't a document. */
export const POINTERS: Record<string, () => Reply | number | string> = {
  none: () => 404,
  /** The update that scripts/makeUpdate.ts has made. Phones can really download it. */
  signed: () => readSignedPointer() ?? 404,
  new: () => pointer(),
  // Generation 6 is above the 5 of `new`, and the 1 of `older` is below it.
  newer: () => pointer({ updateId: "8e1a7d63-4c1b-4b66-8e4f-6a1d7b2c3d4e", generation: 6 }),
  running: () => pointer({ updateId: EMBEDDED_UPDATE_ID }),
  older: () => pointer({ updateId: "9f2b8e74-5d2c-4c77-9f5a-7b2e8c3d4e5f", generation: 1 }),
  "other-runtime": () => pointer({ runtimeVersion: "sv58-native-6" }),
  error: () => 500,
  // Sent with status 200: only the text speaks of an error.
  html: () => "<h1>502 Bad Gateway</h1>",
  // The same document as `new`. The delay hangs on the name "late" itself, which `serveUpdates`
  // compares.
  late: () => pointer(),
};

export const RELEASES: Record<string, () => Reply | number | string> = {
  // A document that is sent with status 200, unlike `missing`, which is a bare 404.
  none: () => ({ RC: 0 }),
  new: () => release(),
  "other-abi": () => release({ apkAbi: "armeabi-v7a" }),
  "other-package": () => release({ packageName: "com.example.other" }),
  missing: () => 404,
  late: () => release(),
};

const LATE_MS = 13_000;

/** The part of the content server that announces updates and new APKs. */
export function serveUpdates(server: FastifyInstance) {
  const serve = (url: string, kind: keyof typeof published, documents: typeof POINTERS) =>
    server.get(url, async (_request, reply) => {
      // Read before the wait, so a change during the delay affects only later requests.
      const name = published[kind];
      if (name === "late") await wait(LATE_MS);
      // A name without an entry also ends as 404.
      const document = documents[name]?.() ?? 404;
      if (typeof document === "number") return reply.code(document).send("");
      return typeof document === "string" ? reply.type("text/html").send(document) : document;
    });
  serve(`${CHANNEL}/pointer.json`, "pointer", POINTERS);
  serve("/releases/latest.json", "release", RELEASES);
}
