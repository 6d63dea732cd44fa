import { isFresh } from "../lib/dates";
import { makeFolder } from "../platform/files";
import { REMOTE_MEDIA_ROOT } from "./folders";
import { epochOf, raiseEpoch, sharedDownload } from "./remoteMediaDownload";
import {
  cleanMediaScope,
  mediaEntryKey,
  mediaFileName,
  readRemoteMediaItem,
  type RemoteMediaItem,
} from "./remoteMediaItem";
import { inRecordQueue, readEntries, writeEntries, type RemoteMediaEntries } from "./remoteMediaRecord";
import { deleteFileQuietly, deleteFilesQuietly, hasContent } from "./workingFiles";

export type PreparedMedia<Item extends object = RemoteMediaItem> = Item &
  RemoteMediaItem & {
    /** The local copy if there is one, else the remote address. */
    uri: string;
    /** True exactly when `uri` is a local copy. */
    cached: boolean;
  };

interface Request {
  scope: string;
  /** The scope's epoch when the request began. When the epoch changes, the request ends. */
  epoch: number;
  version: string;
  force: boolean;
  onProgress?: (share: number) => void;
  now: number;
  /** The stored entries at the start of the request, with its own changes. */
  entries: RemoteMediaEntries;
}

export const REMOTE_MEDIA_CACHE_TTL_MS = 86_400_000;
const MAX_ITEMS = 20;
const MAX_DOWNLOADS = 2;

const scopeFolder = (scope: string) => (REMOTE_MEDIA_ROOT ? `${REMOTE_MEDIA_ROOT}${scope}/` : "");

/** Runs the task for each item, a few at a time, and returns the results in the order of the items. */
async function mapSideBySide<Item, Result>(
  items: readonly Item[],
  lanes: number,
  task: (item: Item) => Promise<Result>,
): Promise<Result[]> {
  const results: Result[] = [];
  const waiting = items.entries();
  const runLane = async () => {
    for (const [index, item] of waiting) results[index] = await task(item);
  };
  await Promise.all(Array.from({ length: lanes }, runLane));
  return results;
}

/** Returns the item's local copy and downloads it if there is no recent one. Null if that fails. */
async function localCopy(request: Request, item: RemoteMediaItem): Promise<string | null> {
  const { scope, version, force, now, entries } = request;
  const entryKey = mediaEntryKey(scope, item);
  const folder = scopeFolder(scope);
  const target = folder && folder + mediaFileName(scope, item);

  const stored = entries.get(entryKey);
  if (stored) {
    const usable =
      !force && isFresh(stored.cachedAt, REMOTE_MEDIA_CACHE_TTL_MS, now) && stored.url === item.url;
    if (usable && (await hasContent(stored.uri))) return stored.uri;
    entries.delete(entryKey);
    // The download deletes its target itself, and another request may already be writing it.
    if (stored.uri !== target) await deleteFileQuietly(stored.uri);
  }

  if (!target) return null;
  await makeFolder(folder).catch(() => undefined);
  const uri = await sharedDownload(request, item, target);
  if (uri) {
    const { key, url, type } = item;
    entries.set(entryKey, { scope, key, url, uri, type, version, cachedAt: now });
  }
  return uri;
}

/** Stores the request's entries. Returns false if its scope was invalidated meanwhile. */
async function commit({ scope, epoch, entries }: Request, entryKeys: readonly string[]): Promise<boolean> {
  if (epochOf(scope) !== epoch) return false;
  const stored = await readEntries();
  for (const entryKey of entryKeys) {
    const entry = entries.get(entryKey);
    if (entry) stored.set(entryKey, entry);
    else if (stored.get(entryKey)?.scope === scope) stored.delete(entryKey);
  }
  await writeEntries(stored);
  return epochOf(scope) === epoch;
}

/**
 * Returns the items that have an https address, each with its local copy. If that fails, the item has its remote
 * address.
 */
export async function prepareRemoteMedia<Item extends object>(
  items: readonly Item[],
  options: { scope: string; version?: string; force?: boolean; onProgress?: (share: number) => void },
): Promise<PreparedMedia<Item>[]> {
  const scope = cleanMediaScope(options.scope);
  const accepted = items
    .map(readRemoteMediaItem)
    .filter((item) => item.url)
    .slice(0, MAX_ITEMS);
  if (accepted.length === 0) return [];

  const epoch = epochOf(scope);
  const entries = await inRecordQueue(readEntries);
  const { version = "", force = false, onProgress } = options;
  const request = { scope, epoch, version: version.trim(), force, onProgress, now: Date.now(), entries };
  const copies = await mapSideBySide(accepted, MAX_DOWNLOADS, (item) => localCopy(request, item));
  const entryKeys = accepted.map((item) => mediaEntryKey(scope, item));
  const committed = await inRecordQueue(() => commit(request, entryKeys));

  return accepted.map((item, index) => {
    const copy = committed ? copies[index] : null;
    return { ...item, uri: copy ?? item.url, cached: Boolean(copy) };
  });
}

/** Deletes the scope's copies. Running requests return remote addresses. */
export function invalidateRemoteMediaScope(rawScope: string): Promise<void> {
  const scope = cleanMediaScope(rawScope);
  raiseEpoch(scope);
  return inRecordQueue(async () => {
    const entries = await readEntries();
    const dropped = [...entries].filter(
      ([entryKey, entry]) => entry.scope === scope || entryKey.startsWith(`${scope}:`),
    );
    await deleteFilesQuietly(dropped.map(([, entry]) => entry.uri));
    for (const [entryKey] of dropped) entries.delete(entryKey);
    await deleteFileQuietly(scopeFolder(scope));
    await writeEntries(entries);
  });
}

/** Deletes the entries that are older than a day or whose file is missing. */
export function pruneRemoteMediaCache(now = Date.now()): Promise<{ removedFiles: number }> {
  return inRecordQueue(async () => {
    const entries = await readEntries();
    let removedFiles = 0;
    for (const [entryKey, entry] of entries) {
      if (isFresh(entry.cachedAt, REMOTE_MEDIA_CACHE_TTL_MS, now) && (await hasContent(entry.uri))) continue;
      await deleteFileQuietly(entry.uri);
      entries.delete(entryKey);
      removedFiles += 1;
    }
    if (removedFiles > 0) await writeEntries(entries);
    return { removedFiles };
  });
}
