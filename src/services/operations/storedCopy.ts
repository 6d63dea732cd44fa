import { toNumber } from "../../lib/numbers";
import { serialByKey } from "../../lib/serialQueue";
import { isRecord } from "../../lib/values";
import { onBackground } from "../../platform/appState";
import { storage } from "../../platform/storage";
import { isPersistentAccountScope, type AccountScope } from "../session/accountScope";
import { readJson, writeJson } from "../stored";
import { dedupe, emptySnapshot, type OperationsSnapshot } from "./list";
import { serverRowOf } from "./record";
import { rememberRoute } from "./routes";

const VERSION = 6;
const EARLIER_VERSION = 5;

/** Every write stores the whole copy, so it only has the newest operations. The server has the older ones. */
export const STORED_OPERATIONS = 1000;
const QUIET_MS = 60_000;

const keyOf = (version: number, scope: AccountScope) => `@sarvo_operations_cache_v${version}:${scope}`;

/** The stored operations. Orders may have been paid since, so the copy never counts as initialised. */
export async function readStoredCopy(scope: AccountScope): Promise<OperationsSnapshot> {
  const empty = { ...emptySnapshot, loaded: true };
  if (!isPersistentAccountScope(scope)) return empty;
  const stored = (await readJson(keyOf(VERSION, scope))) ?? (await readJson(keyOf(EARLIER_VERSION, scope)));
  if (!isRecord(stored) || (stored.version !== VERSION && stored.version !== EARLIER_VERSION)) return empty;

  const items = dedupe(stored.items);
  items.forEach((record) => rememberRoute(record.ref, record.route));
  return {
    ...empty,
    items,
    hasMore: stored.hasMore === true,
    totalCount: toNumber(stored.totalCount) || items.length,
  };
}

interface Waiting {
  timer: ReturnType<typeof setTimeout>;
  write: () => void;
}

const waiting = new Map<AccountScope, Waiting>();

/**
 * Writes the copy once nothing has changed for a while, or when the app goes to the background. Writing it with each
 * order would wear out the flash memory of a busy shop's phone. If the app ends before, the missing operations are
 * fetched again.
 */
export function persistWhenQuiet(scope: AccountScope, snapshot: () => OperationsSnapshot): void {
  if (!isPersistentAccountScope(scope)) return;
  const write = () => {
    clearTimeout(waiting.get(scope)?.timer);
    waiting.delete(scope);
    void serialByKey(`operations:${scope}`, () => persist(scope, snapshot()));
  };
  clearTimeout(waiting.get(scope)?.timer);
  waiting.set(scope, { timer: setTimeout(write, QUIET_MS), write });
}

onBackground(() => waiting.forEach(({ write }) => write()));

/** Ignores failures, as the operations can be fetched again. */
async function persist(scope: AccountScope, snapshot: OperationsSnapshot): Promise<void> {
  const items = snapshot.items.slice(0, STORED_OPERATIONS);
  const copy = {
    version: VERSION,
    items: items.map(serverRowOf),
    hasMore: snapshot.hasMore || items.length < snapshot.items.length,
    totalCount: snapshot.totalCount || items.length,
  };
  try {
    await writeJson(keyOf(VERSION, scope), copy);
    await storage.removeItem(keyOf(EARLIER_VERSION, scope));
  } catch {
    return;
  }
}

let cleanup: Promise<void> | undefined;

/** Removes the copies of the first builds, once per run. */
export function cleanupLegacyStorage(): Promise<void> {
  cleanup ??= removeLegacyCopies().catch(() => undefined);
  return cleanup;
}

async function removeLegacyCopies(): Promise<void> {
  await storage.removeItem("@sarvo_transactions");
  const keys = await storage.getAllKeys();
  await storage.multiRemove(keys.filter((key) => key.startsWith("@sarvo_operations_cache_v3:")));
}
