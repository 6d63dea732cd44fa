import { isFresh } from "../../lib/dates";
import { isRecord } from "../../lib/values";
import type { KeyValueStore } from "../../platform/storageTypes";
import { isDone, type RequestOperation } from "../replies";
import { readCachedCopy, writeCachedCopy } from "../stored";

const LIFETIME_MS = 48 * 60 * 60 * 1000;

/** Games and chat apps with their products, as the server sends them; at least one of the two is there. */
export interface DigitalCatalog {
  games?: unknown;
  chat?: unknown;
  [section: string]: unknown;
}

interface Entry {
  data: DigitalCatalog | null;
  loadedAt: number;
  flight: Promise<DigitalCatalog | null> | null;
}

let entries = new Map<string, Entry>();

/** Keeps the stored copies. Loads that are still running change nothing any more. */
export function resetDigitalCatalogState(): void {
  entries = new Map();
}

export function isValidDigitalCatalog(value: unknown): value is DigitalCatalog {
  const isSection = (section: unknown) => typeof section === "object" && section !== null;
  return isRecord(value) && (isSection(value.games) || isSection(value.chat));
}

/** Runs one load at a time per key. Rejects only if the request throws and no catalogue is in memory. */
export async function getDigitalCatalog(
  request: RequestOperation,
  storage: KeyValueStore,
  storageKey: string,
  force = false,
): Promise<DigitalCatalog | null> {
  const now = Date.now();
  const entry = entries.get(storageKey) ?? { data: null, loadedAt: 0, flight: null };
  entries.set(storageKey, entry);
  if (!force && entry.data && isFresh(entry.loadedAt, LIFETIME_MS, now)) return entry.data;

  entry.flight ??= load().finally(() => {
    entry.flight = null;
  });
  return entry.flight;

  async function load(): Promise<DigitalCatalog | null> {
    const isCurrent = () => entries.get(storageKey) === entry;
    if (!force) {
      const stored = await readCachedCopy(storageKey, storage);
      if (!isCurrent()) return null;
      if (stored && isFresh(stored.cachedAt, LIFETIME_MS, now) && isValidDigitalCatalog(stored.data)) {
        entry.data = stored.data;
        entry.loadedAt = stored.cachedAt;
        return entry.data;
      }
    }

    try {
      const reply = await request("/api/digital/catalog", {}, "GET");
      if (!isCurrent()) return null;
      if (isDone(reply) && isValidDigitalCatalog(reply.catalog)) {
        entry.data = reply.catalog;
        entry.loadedAt = now;
        await writeCachedCopy(storageKey, { cachedAt: now, data: reply.catalog }, storage);
      }
    } catch (error) {
      if (!isCurrent() || !entry.data) throw error;
    }
    return isCurrent() ? entry.data : null;
  }
}
