import { toNumber } from "../../lib/numbers";
import { isRecord } from "../../lib/values";
import { storage } from "../../platform/storage";
import { isPersistentAccountScope, type AccountScope } from "../session/accountScope";
import { readJson, writeJson } from "../stored";
import { dedupe, emptySnapshot, type OperationsSnapshot } from "./list";
import { rememberRoute } from "./routes";

const VERSION = 6;
const EARLIER_VERSION = 5;

/** Every refresh writes the whole copy, so it keeps the newest operations only; the server has the older ones. */
export const STORED_OPERATIONS = 1000;

const keyOf = (version: number, scope: AccountScope) => `@sarvo_operations_cache_v${version}:${scope}`;

export async function readStoredCopy(scope: AccountScope): Promise<OperationsSnapshot> {
  const empty = { ...emptySnapshot, loaded: true };
  if (!isPersistentAccountScope(scope)) return empty;
  const stored = (await readJson(keyOf(VERSION, scope))) ?? (await readJson(keyOf(EARLIER_VERSION, scope)));
  if (!isRecord(stored) || (stored.version !== VERSION && stored.version !== EARLIER_VERSION)) return empty;

  const items = dedupe(stored.items);
  items.forEach((record) => rememberRoute(record.ref, record.route));
  return {
    items,
    loaded: true,
    initialized: stored.version === VERSION && stored.initialized === true,
    hasMore: stored.hasMore === true,
    totalCount: toNumber(stored.totalCount) || items.length,
    mutationVersion: toNumber(stored.mutationVersion),
  };
}

/** Operations of an account alone are ever stored; a copy that cannot be stored is only fetched again later. */
export async function persist(scope: AccountScope, snapshot: OperationsSnapshot): Promise<void> {
  if (!isPersistentAccountScope(scope)) return;
  const items = snapshot.items.slice(0, STORED_OPERATIONS);
  const copy = {
    version: VERSION,
    items,
    initialized: snapshot.initialized,
    hasMore: snapshot.hasMore || items.length < snapshot.items.length,
    totalCount: snapshot.totalCount || items.length,
    mutationVersion: snapshot.mutationVersion,
  };
  try {
    await writeJson(keyOf(VERSION, scope), copy);
    await storage.removeItem(keyOf(EARLIER_VERSION, scope));
  } catch {
    return;
  }
}

let cleanup: Promise<void> | undefined;

/** Removes what the first builds kept, once a run. */
export function cleanupLegacyStorage(): Promise<void> {
  cleanup ??= removeLegacyCopies().catch(() => undefined);
  return cleanup;
}

async function removeLegacyCopies(): Promise<void> {
  await storage.removeItem("@sarvo_transactions");
  const keys = await storage.getAllKeys();
  await storage.multiRemove(keys.filter((key) => key.startsWith("@sarvo_operations_cache_v3:")));
}
