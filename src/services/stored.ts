import { toNumber } from "../lib/numbers";
import { asList, isRecord, parseJson, type Values } from "../lib/values";
import { storage } from "../platform/storage";
import type { KeyValueStore } from "../platform/storageTypes";

/** The stored value; null when there is none or it cannot be read or parsed. */
export async function readJson(key: string, store: KeyValueStore = storage): Promise<unknown> {
  try {
    const json = await store.getItem(key);
    return json ? (JSON.parse(json) as unknown) : null;
  } catch {
    return null;
  }
}

/** Rejects when the store does. */
export async function writeJson(key: string, value: unknown, store: KeyValueStore = storage): Promise<void> {
  await store.setItem(key, JSON.stringify(value));
}

/**
 * The records of a stored list. If `isReadable` refuses one, or the text isn't a list, a later version may have stored it,
 * whose update was rolled back. The text is then kept under another key, and the list goes on with what can be read. Rejects
 * when the store does.
 */
export async function readList(key: string, isReadable: (record: Values) => boolean): Promise<Values[]> {
  const json = await storage.getItem(key);
  if (!json) return [];
  const stored = parseJson(json);
  const records = asList(stored).filter(isRecord).filter(isReadable);
  if (!Array.isArray(stored) || records.length < stored.length) {
    await keepUnreadable(key, json);
    await writeJson(key, records).catch(() => undefined);
  }
  return records;
}

/**
 * Copies a text that can't be read to a key of its own, where support can find it. Rejects if the copy can't be stored; the
 * text must not be replaced then.
 */
export async function keepUnreadable(
  key: string,
  json: string,
  store: Pick<KeyValueStore, "getItem" | "setItem"> = storage,
): Promise<void> {
  let copyKey = `${key}:unreadable`;
  for (let number = 2; ; number += 1) {
    const earlier = await store.getItem(copyKey);
    if (!earlier) return store.setItem(copyKey, json);
    if (earlier === json) return;
    copyKey = `${key}:unreadable:${number}`;
  }
}

export interface CachedCopy {
  /** Epoch ms. Each cache sets its own maximum age. */
  cachedAt: number;
  data: unknown;
}

export async function readCachedCopy(
  key: string,
  store: KeyValueStore = storage,
): Promise<CachedCopy | null> {
  const stored = await readJson(key, store);
  const cachedAt = isRecord(stored) ? toNumber(stored.cachedAt) : 0;
  return isRecord(stored) && cachedAt ? { cachedAt, data: stored.data } : null;
}

/** Never rejects: a copy that can't be stored is fetched again later. */
export async function writeCachedCopy(
  key: string,
  copy: CachedCopy,
  store: KeyValueStore = storage,
): Promise<void> {
  await writeJson(key, copy, store).catch(() => undefined);
}
