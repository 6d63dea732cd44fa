import { createSerialQueue } from "../lib/serialQueue";
import { text } from "../lib/text";
import { asRecord } from "../lib/values";
import { readJson, writeJson } from "../services/stored";

export interface RemoteMediaCacheEntry {
  scope: string;
  key: string;
  url: string;
  /** The local file. */
  uri: string;
  type: "image" | "video";
  version: string;
  /** When it was downloaded, in epoch ms; 0 if the stored entry doesn't have it. */
  cachedAt: number;
}

export type RemoteMediaEntries = Map<string, RemoteMediaCacheEntry>;

const RECORD_KEY = "@sarvo_remote_media_cache_v1";

/** Read and change the stored entries only in tasks of this queue. */
export const inRecordQueue = createSerialQueue();

function readEntry(value: unknown): RemoteMediaCacheEntry {
  const { scope, key, url, uri, type, version, cachedAt } = asRecord(value);
  return {
    scope: text(scope),
    key: text(key),
    url: text(url),
    uri: text(uri),
    type: type === "video" ? "video" : "image",
    version: text(version),
    cachedAt: typeof cachedAt === "number" ? cachedAt : 0,
  };
}

export async function readEntries(): Promise<RemoteMediaEntries> {
  const record = asRecord(await readJson(RECORD_KEY));
  return new Map(Object.entries(record).map(([entryKey, entry]) => [entryKey, readEntry(entry)]));
}

/** Ignores a failure: without the entries, the files are only downloaded again. */
export async function writeEntries(entries: RemoteMediaEntries): Promise<void> {
  await writeJson(RECORD_KEY, Object.fromEntries(entries)).catch(() => undefined);
}
