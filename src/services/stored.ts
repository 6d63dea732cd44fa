import { toNumber } from "../lib/numbers";
import { isRecord } from "../lib/values";
import { storage } from "../platform/storage";

/** The stored value; null when there is none or it cannot be read or parsed. */
export async function readJson(key: string): Promise<unknown> {
  try {
    const json = await storage.getItem(key);
    return json ? (JSON.parse(json) as unknown) : null;
  } catch {
    return null;
  }
}

/** Rejects when the store does. */
export async function writeJson(key: string, value: unknown): Promise<void> {
  await storage.setItem(key, JSON.stringify(value));
}

export interface CachedCopy {
  /** Epoch ms. How old a copy may be is for its cache to say. */
  cachedAt: number;
  data: unknown;
}

export async function readCachedCopy(key: string): Promise<CachedCopy | null> {
  const stored = await readJson(key);
  const cachedAt = isRecord(stored) ? toNumber(stored.cachedAt) : 0;
  return isRecord(stored) && cachedAt ? { cachedAt, data: stored.data } : null;
}

/** A copy that cannot be stored is only fetched again later. */
export async function writeCachedCopy(key: string, copy: CachedCopy): Promise<void> {
  await writeJson(key, copy).catch(() => undefined);
}
