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
  /** An older list is shown until the server's has come; the price of an order is always the server's. */
  isFresh: boolean;
}

/** The stored platforms; none when nothing is stored. Never fails. */
export async function readSmmCatalogCache(key: string): Promise<StoredCatalog> {
  const { cachedAt, categories } = asRecord(isStored(key) ? await readJson(key) : null);
  return { categories: readSmmCategories(categories), isFresh: isFresh(toNumber(cachedAt), LIFETIME_MS) };
}

/** Keeps the list as the server sent it. Never fails: what cannot be stored is only fetched again. */
export async function writeSmmCatalogCache(key: string, categories: unknown): Promise<void> {
  if (!isStored(key) || !asList(categories).length) return;
  await writeJson(key, { cachedAt: Date.now(), categories }).catch(() => undefined);
}
