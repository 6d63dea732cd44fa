import { isFresh } from "../../../lib/dates";
import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { asList, asRecord } from "../../../lib/values";
import type { UserInfo } from "../../../services/account/userInfo";
import { getAccountScope, isPersistentAccountScope } from "../../../services/session/accountScope";
import { readJson, writeJson } from "../../../services/stored";
import { readSmmCategories, type SmmCategory } from "./catalog";

const PREFIX = "@sarvo_smm_catalog_v4:";
const LIFETIME_MS = 30 * 60 * 1000;

export function getSmmCatalogCacheKey(userInfo?: UserInfo | null): string {
  return `${PREFIX}${getAccountScope(userInfo)}:${text(userInfo?.region) || "north"}`;
}

const isStored = (key: string) => isPersistentAccountScope(key.slice(PREFIX.length));

interface StoredCatalog {
  categories: SmmCategory[];
  /** If false, the list is shown until the server's has arrived. Orders are always priced by the server. */
  isFresh: boolean;
}

/** The stored platforms; empty if none are stored. Never rejects. */
export async function readSmmCatalogCache(key: string): Promise<StoredCatalog> {
  const { cachedAt, categories } = asRecord(isStored(key) ? await readJson(key) : null);
  return { categories: readSmmCategories(categories), isFresh: isFresh(toNumber(cachedAt), LIFETIME_MS) };
}

/** Stores the list as the server sent it. Never rejects: if it can't be stored, it is loaded again next time. */
export async function writeSmmCatalogCache(key: string, categories: unknown): Promise<void> {
  if (!isStored(key) || !asList(categories).length) return;
  await writeJson(key, { cachedAt: Date.now(), categories }).catch(() => undefined);
}
