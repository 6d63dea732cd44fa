import { appEvents } from "../../../../lib/appEvents";
import { isFresh } from "../../../../lib/dates";
import {
  getOperationsMutationVersion,
  subscribeOperationsMutations,
} from "../../../../services/operations/mutations";
import { isDone, replyData, type ReplyEnvelope } from "../../../../services/replies";
import { isPersistentAccountScope } from "../../../../services/session/accountScope";
import { getAuthSessionOwnerEpoch } from "../../../../services/session/secureSession";

const KINDS = [
  "points",
  "cover",
  "assistant",
  "video",
  "cover-history",
  "assistant-history",
  "video-history",
  "composition-styles",
  "composition-history",
] as const;

export type MusicDiscoveryKind = (typeof KINDS)[number];

interface Entry {
  /** The last accepted reply. */
  value: ReplyEnvelope | null;
  flight: Promise<ReplyEnvelope> | null;
  loadedAt: number;
  /** The number of operations at the time of the request. After another one, the balance is out of date. */
  operations: number;
}

/** The server's catalogue and lists for one signed-in account and region. In memory only. */
export interface MusicDiscoveryCache {
  scope: string;
  /** The signed-in account. */
  epoch: number;
  entries: Map<MusicDiscoveryKind, Entry>;
  pointsBalance: { amount: number; operations: number; invalidated: boolean } | null;
}

const BALANCE_FIELDS: Partial<Record<MusicDiscoveryKind, string>> = {
  points: "balance",
  cover: "pointsBalance",
};

let cache: MusicDiscoveryCache | null = null;

/** Reports everything that may have changed the points balance or made it out of date. */
export function subscribeMusicPointsBalance(listener: () => void): () => void {
  const stopOperations = subscribeOperationsMutations(listener);
  const stopLoads = appEvents.on(BALANCE_EVENT, listener);
  return () => {
    stopOperations();
    stopLoads();
  };
}

const BALANCE_EVENT = "sarvo:music:points-balance";

/** A request for another account or region empties the cache. For the same one, the last balance stays as an old one. */
function cacheOf(scope: string): MusicDiscoveryCache {
  const epoch = getAuthSessionOwnerEpoch();
  if (cache?.scope === scope && cache.epoch === epoch) return cache;
  const known = cache?.scope === scope ? cache.pointsBalance : null;
  cache = { scope, epoch, entries: new Map(), pointsBalance: known && { ...known, invalidated: true } };
  return cache;
}

/** Runs one load at a time per kind. Callers that ask meanwhile get its reply, also with `force`. */
export async function loadMusicDiscovery(
  scope: string,
  kind: MusicDiscoveryKind,
  loader: () => Promise<ReplyEnvelope>,
  { force = false } = {},
): Promise<ReplyEnvelope> {
  if (!isPersistentAccountScope(scope) || !KINDS.includes(kind)) {
    throw new Error("تعذر تحديد حساب الخدمة.");
  }
  const held = cacheOf(scope);
  const entry = held.entries.get(kind) ?? { value: null, flight: null, loadedAt: 0, operations: 0 };
  if (entry.flight) return entry.flight;
  if (entry.value && !force) return entry.value;
  held.entries.set(kind, entry);
  const request = { held, kind, entry, operations: getOperationsMutationVersion() };
  entry.flight = load(loader, request).finally(() => {
    entry.flight = null;
  });
  return entry.flight;
}

interface Request {
  held: MusicDiscoveryCache;
  kind: MusicDiscoveryKind;
  entry: Entry;
  operations: number;
}

async function load(loader: () => Promise<ReplyEnvelope>, request: Request): Promise<ReplyEnvelope> {
  // The loader starts after its load is stored, so that it can't start another one.
  const reply = await Promise.resolve()
    .then(loader)
    .catch(() => null);
  if (!reply || !isDone(reply)) throw new Error("تعذر تحميل الخدمة. حاول مرة أخرى.");
  keep(reply, request);
  return reply;
}

/** If the cache has changed meanwhile, only the callers get the reply. */
function keep(reply: ReplyEnvelope, { held, kind, entry, operations }: Request): void {
  if (!isCurrent(held) || held.entries.get(kind) !== entry) return;
  Object.assign(entry, { value: reply, loadedAt: Date.now(), operations });

  const field = BALANCE_FIELDS[kind];
  const amount = field ? replyData(reply)[field] : null;
  if (typeof amount !== "number" || !Number.isSafeInteger(amount) || amount < 0) return;
  if (operations === getOperationsMutationVersion()) {
    held.pointsBalance = { amount, operations, invalidated: false };
    appEvents.emit(BALANCE_EVENT);
  }
}

/** The last accepted reply, however old. */
export function readMusicDiscovery(scope: string, kind: MusicDiscoveryKind): ReplyEnvelope | null {
  return cacheOf(scope).entries.get(kind)?.value ?? null;
}

/** The points catalogue contains the balance, so every operation makes it out of date. */
export function isMusicDiscoveryFresh(
  scope: string,
  kind: MusicDiscoveryKind,
  maxAgeMs: number,
  now = Date.now(),
): boolean {
  const entry = cacheOf(scope).entries.get(kind);
  if (!entry?.value || !Number.isFinite(maxAgeMs)) return false;
  const isOutdated = kind === "points" && entry.operations !== getOperationsMutationVersion();
  return !isOutdated && isFresh(entry.loadedAt, maxAgeMs, now);
}

/** Null if the balance is unknown or may have changed since. */
export function readCachedMusicPointsBalance(scope: string, { allowStale = false } = {}): number | null {
  const balance = cacheOf(scope).pointsBalance;
  if (!balance) return null;
  const isStale = balance.invalidated || balance.operations !== getOperationsMutationVersion();
  return isStale && !allowStale ? null : balance.amount;
}

/** The next load asks the server again. */
export function invalidateMusicDiscovery(scope: string, kind: MusicDiscoveryKind): void {
  if (!cache || cache.scope !== scope || !isCurrent(cache)) return;
  cache.entries.delete(kind);
  if (!BALANCE_FIELDS[kind] || !cache.pointsBalance) return;
  cache.pointsBalance.invalidated = true;
  appEvents.emit(BALANCE_EVENT);
}

const isCurrent = (held: MusicDiscoveryCache) => held === cache && held.epoch === getAuthSessionOwnerEpoch();
