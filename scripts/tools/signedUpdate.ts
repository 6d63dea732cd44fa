import { createHash, randomUUID, sign, type KeyObject } from "node:crypto";
import { existsSync, mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { basename, dirname, extname, join } from "node:path";
import { brotliCompressSync, gzipSync } from "node:zlib";
import type { OtaContract } from "../../src/features/updates/ota/contract";
import type { OtaPointer } from "../../src/features/updates/ota/pointer";

/** Separates the parts of the update document. The content server must name it in the content type. */
const BOUNDARY = "sarvo-update";

export interface UpdateOrigin {
  contract: OtaContract;
  /** The app's public settings, which the update reads as `Constants.expoConfig`. */
  appConfig: object;
  key: KeyObject;
  /** The name of the key's certificate in the installed apps. */
  keyId: string;
  commit: string;
  /** Texts that the running update can read. */
  metadata?: Record<string, string>;
}

/**
 * Turns what `expo export` wrote into a folder that the content server can serve as it is: the files by their hash, the
 * signed document that names them and the pointer to it.
 */
export function writeSignedUpdate(exported: string, folder: string, origin: UpdateOrigin): OtaPointer {
  const { contract, appConfig, metadata = {} } = origin;
  const area = join(folder, contract.prefix);
  const channel = join(area, contract.runtimeVersion, contract.channel);
  const { bundle, assets } = readExport(exported);

  let sizeBytes = 0;
  const addFile = (path: string, ext: string, key?: string) => {
    const bytes = readFileSync(join(exported, path));
    const hash = createHash("sha256").update(bytes);
    const name = `files/${hash.copy().digest("hex")}.${ext}`;
    sizeBytes += writeCompressed(join(area, name), bytes);
    return {
      // Phones store a file under this name. The APK's files have the same names, so they aren't downloaded again.
      key: key ?? createHash("md5").update(bytes).digest("hex"),
      hash: hash.digest("base64url"),
      fileExtension: `.${ext}`,
      contentType: "application/octet-stream",
      url: [contract.publicBaseUrl, contract.prefix, name].join("/"),
    };
  };
  const manifest = {
    id: randomUUID(),
    createdAt: new Date().toISOString(),
    runtimeVersion: contract.runtimeVersion,
    launchAsset: addFile(bundle, "hbc"),
    assets: assets.map(({ path, ext }) => addFile(path, ext, basename(path, extname(path)))),
    metadata,
    extra: { expoClient: appConfig },
  };

  const pointerFile = join(channel, "pointer.json");
  const pointer: OtaPointer = {
    schemaVersion: 1,
    applicationId: contract.applicationId,
    platform: "android",
    runtimeVersion: contract.runtimeVersion,
    channel: contract.channel,
    updateId: manifest.id,
    previousUpdateId: existsSync(pointerFile) ? readJson<OtaPointer>(pointerFile).updateId : null,
    commit: origin.commit,
    publishedAt: manifest.createdAt,
    // The maximum, as a phone doesn't download files that it already has.
    sizeBytes,
    // The time in seconds, so that it also rises if the folder was lost or another machine makes the update.
    generation: Math.floor(Date.parse(manifest.createdAt) / 1000),
    rollout: { percentage: 100, audience: "all" },
  };
  writeFile(join(channel, "update"), signedDocument(JSON.stringify(manifest), origin));
  writeFile(pointerFile, JSON.stringify(pointer, null, 2));
  return pointer;
}

/** The document contains its signature, so that a static server needs no header that changes with each update. */
function signedDocument(manifest: string, { key, keyId }: UpdateOrigin): string {
  const signature = sign("RSA-SHA256", Buffer.from(manifest), key).toString("base64");
  return [
    `--${BOUNDARY}`,
    'content-disposition: form-data; name="manifest"',
    "content-type: application/json; charset=utf-8",
    `expo-signature: sig="${signature}", keyid="${keyId}", alg="rsa-v1_5-sha256"`,
    "",
    manifest,
    `--${BOUNDARY}--`,
    "",
  ].join("\r\n");
}

function readExport(folder: string) {
  const { fileMetadata } = readJson<{
    fileMetadata: { android: { bundle: string; assets: { path: string; ext: string }[] } };
  }>(join(folder, "metadata.json"));
  return fileMetadata.android;
}

/** Also writes the compressed files that phones ask for, if they are smaller. Returns the size of the smallest file. */
function writeCompressed(path: string, bytes: Buffer): number {
  writeFile(path, bytes);
  const brotli = brotliCompressSync(bytes);
  if (brotli.length >= bytes.length) return bytes.length;
  writeFile(`${path}.br`, brotli);
  writeFile(`${path}.gz`, gzipSync(bytes));
  return brotli.length;
}

function writeFile(path: string, content: string | Buffer) {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, content);
}

function readJson<T>(path: string): T {
  return JSON.parse(readFileSync(path, "utf8")) as T;
}
