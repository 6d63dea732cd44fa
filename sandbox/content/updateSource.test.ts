/*
 * Tests a signed update from export to download. The setup creates a key and a certificate, writes
 * a tiny export, starts a server on a local port and signs the update for that address. The tests
 * then send requests like those of a phone and check the signature, the file hashes, the pointer
 * and the cases without an update. They share `server`, `origin` and `pointer`, which stay unset
 * until the setup has run.
 */
import { execFileSync } from "node:child_process";
import { createHash, createPrivateKey, verify, X509Certificate } from "node:crypto";
import { mkdirSync, mkdtempSync, readFileSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import fastify, { type FastifyInstance } from "fastify";
import { writeSignedUpdate } from "../../scripts/tools/signedUpdate";
import { OTA_CONTRACT } from "../../src/features/updates/ota/contract";
import { validatePointer } from "../../src/features/updates/ota/pointer";
import { CHANNEL, RUNTIME_VERSION, serveUpdateSource } from "./updateSource";

const folder = mkdtempSync(join(tmpdir(), "update-"));
/**
 * Long and repetitive, so it compresses well. The first test expects this file in Brotli and the
 * short picture without an encoding.
 */
const scripts = "var message = 'مرحبا';\n".repeat(100);
/** Expo names an asset by the hash of its content. */
const pictureKey = createHash("md5").update("picture").digest("hex");

let server: FastifyInstance;
let origin: string;
let pointer: ReturnType<typeof writeSignedUpdate>;

beforeAll(async () => {
  // Split at spaces below, so no single argument in this string may contain one. The folder is
  // passed separately because its path might.
  const generate =
    "codesigning:generate --certificate-validity-duration-years 1 --certificate-common-name Test";
  // The path of the CLI is relative, so the tests must run from the folder that holds
  // `node_modules`.
  execFileSync(process.execPath, [
    "node_modules/expo-updates/bin/cli.js",
    ...generate.split(" "),
    ...["--key-output-directory", folder, "--certificate-output-directory", folder],
  ]);

  const assets = [{ path: `assets/${pictureKey}`, ext: "png" }];
  // These paths are relative to the export folder and must match the files written below.
  const metadata = { fileMetadata: { android: { bundle: "_expo/index.hbc", assets } } };
  writeExported("metadata.json", JSON.stringify(metadata));
  writeExported("_expo/index.hbc", scripts);
  writeExported(`assets/${pictureKey}`, "picture");

  server = fastify();
  serveUpdateSource(server, join(folder, "updates"));
  // Port 0 lets the system pick a free port. The server must listen before the update is signed,
  // because the contract below takes this address as its base URL.
  origin = await server.listen({ host: "127.0.0.1", port: 0 });
  pointer = writeSignedUpdate(join(folder, "exported"), join(folder, "updates"), {
    contract: { ...OTA_CONTRACT, publicBaseUrl: origin },
    appConfig: { name: "سارفو" },
    key: createPrivateKey(readFileSync(join(folder, "private-key.pem"))),
    keyId: "main",
    commit: "0123456789abcdef0123456789abcdef01234567",
  });
});

afterAll(() => server.close());

function writeExported(path: string, content: string) {
  const file = join(folder, "exported", path);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, content);
}

/** The request of expo-updates. `wantedId` is the update that the app has selected. */
const askForUpdate = (wantedId: string, headers: Record<string, string> = {}) =>
  fetch(origin + CHANNEL + "/update", {
    headers: {
      accept: "multipart/mixed,application/expo+json,application/json",
      "expo-platform": "android",
      "expo-protocol-version": "1",
      "expo-runtime-version": RUNTIME_VERSION,
      "expo-extra-params": `sv-update-id="${wantedId}"`,
      "expo-expect-signature": 'sig, keyid="main", alg="rsa-v1_5-sha256"',
      ...headers,
    },
  });

/** Reads the reply like the multipart reader of expo-updates. */
async function readManifestPart(reply: Response) {
  const boundary = /^multipart\/mixed; boundary=(.+)$/.exec(reply.headers.get("content-type") ?? "")?.[1];
  // One part between two boundaries gives three pieces: nothing, the part, and the closing dashes.
  // A second part would land in `after` and fail the check below.
  const [before, part, after] = (await reply.text()).split(`--${boundary}`);
  const [head = "", body = ""] = (part ?? "").split("\r\n\r\n");
  expect([before, head.slice(0, 2), body.slice(-2), after]).toEqual(["", "\r\n", "\r\n", "--\r\n"]);
  // The capturing group keeps everything after the first colon and space as the value, even if the
  // value contains another colon.
  const headers = new Headers(
    head
      .trim()
      .split("\r\n")
      .map((line) => line.split(/: (.*)/s, 2) as [string, string]),
  );
  // The last line break belongs to the boundary, not to the body. Left in, it would make the
  // signature check fail.
  return { headers, body: body.slice(0, -2) };
}

interface Asset {
  key: string;
  hash: string;
  fileExtension: string;
  url: string;
}

it("serves an update with a valid signature and files that match their hashes", async () => {
  const reply = await askForUpdate(pointer.updateId);
  expect(reply.headers.get("expo-protocol-version")).toBe("1");
  const { headers, body } = await readManifestPart(reply);
  expect(headers.get("content-disposition")).toMatch(/; name="manifest"$/);

  const signature = /^sig="(.+?)", keyid="main", alg="rsa-v1_5-sha256"$/.exec(
    headers.get("expo-signature") ?? "",
  );
  const { publicKey, keyUsage } = new X509Certificate(readFileSync(join(folder, "certificate.pem")));
  // Without a signature in the header, this checks an empty buffer and returns false, so the
  // expectation fails instead of the code throwing.
  const isSigned = (text: string) =>
    verify("RSA-SHA256", Buffer.from(text), publicKey, Buffer.from(signature?.[1] ?? "", "base64"));
  expect(keyUsage).toContain("1.3.6.1.5.5.7.3.3"); // Code signing: without it, expo-updates refuses the certificate.
  // The second text differs by one letter of the app's name, which proves that the signature
  // covers the body.
  expect([isSigned(body), isSigned(body.replace("سارفو", "سارفي"))]).toEqual([true, false]);

  const manifest = JSON.parse(body) as { id: string; launchAsset: Asset; assets: Asset[] };
  expect(manifest).toMatchObject({
    id: pointer.updateId,
    runtimeVersion: RUNTIME_VERSION,
    assets: [{ key: pictureKey, fileExtension: ".png" }],
    extra: { expoClient: { name: "سارفو" } },
  });
  // The bundle comes first, which fixes the order of the expected values below.
  const files = [manifest.launchAsset, ...manifest.assets];
  const replies = await Promise.all(
    files.map(({ url }) => fetch(url, { headers: { "accept-encoding": "zstd, br, gzip" } })),
  );
  expect(replies.map((file) => file.headers.get("content-encoding"))).toEqual(["br", null]);
  const contents = await Promise.all(replies.map((file) => file.text()));
  // `fetch` has already undone the Brotli encoding, so the hashes are compared with those of the
  // uncompressed content.
  expect(contents).toEqual([scripts, "picture"]);
  expect(contents.map((text) => createHash("sha256").update(text).digest("base64url"))).toEqual(
    files.map(({ hash }) => hash),
  );
});

it("names the update in a pointer that the app accepts", () => {
  expect(validatePointer(pointer, OTA_CONTRACT)).toMatchObject({ previousUpdateId: null });
});

it("has no update for a phone that selects another one or has another runtime version", async () => {
  // The first request differs from a successful one only in the update ID, the second only in the
  // runtime version, so each condition is tested alone. The third asks for a file that doesn't
  // exist.
  const replies = await Promise.all([
    askForUpdate("7d0f6c52-3b0a-4a55-9d3e-5f0c6a1b2c3d"),
    askForUpdate(pointer.updateId, { "expo-runtime-version": "sv58-native-6" }),
    fetch(`${origin}/ota/sarvo/android/files/unknown.hbc`),
  ]);
  expect(replies.map(({ status }) => status)).toEqual([204, 204, 404]);
});
