import { toNumber } from "../lib/numbers";
import { isRecord } from "../lib/values";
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
