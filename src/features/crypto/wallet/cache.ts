import { appEvents } from "../../../lib/appEvents";
import { isFresh } from "../../../lib/dates";
import { toNumber } from "../../../lib/numbers";
import { createSerialQueue } from "../../../lib/serialQueue";
import { text } from "../../../lib/text";
import { asRecord, firstNonEmpty, isRecord } from "../../../lib/values";
import { onForeground } from "../../../platform/appState";
import { storage } from "../../../platform/storage";
import { CONFIG } from "../../../services/api";
import { subscribeOperationsMutations } from "../../../services/operations/mutations";
import { captureOwner } from "../../../services/session/owner";
import { readJson, writeJson } from "../../../services/stored";

/*
 * What the wallet's server said last, for each account, in memory and on the phone. It belongs to the account and not to
 * a session, so who signs in again finds it.
 */

interface Entry {
  value: unknown;
  savedAt: number;
}

const MINUTE_MS = 60_000;
const SERVICES = "services:";
const CRYPTO_CACHE_TTL_MS: readonly (readonly [entry: string, lifetimeMs: number])[] = [
  ["balances", MINUTE_MS],
  [SERVICES, 24 * 60 * MINUTE_MS],
  ["operations:", MINUTE_MS],
  ["operation:", MINUTE_MS / 2],
];
/** Out of date as soon as money was moved. */
export const MONEY_ENTRIES = ["balances", "operations:"];
/** Of a list of services without any. */
const EMPTY_LIST_TTL_MS = MINUTE_MS / 2;

const held = new Map<string, Entry>();
const loads = new Map<string, Promise<unknown>>();
/** Moved on whenever what was asked for before is out of date. */
let generation = 0;
/** So that no read or write comes between the steps of another. */
const inTurn = createSerialQueue();

function forgetLoads(): void {
  generation += 1;
  loads.clear();
}

function cacheTtlMs(name: string, value: unknown): number {
  if (name.startsWith(SERVICES) && Array.isArray(value) && value.length === 0) return EMPTY_LIST_TTL_MS;
  return CRYPTO_CACHE_TTL_MS.find(([entry]) => name.startsWith(entry))?.[1] ?? MINUTE_MS;
}

async function cacheOwner(): Promise<string> {
  const { id, unique_id, phone } = asRecord(await readJson(CONFIG.USER_INFO_KEY));
  const owner = text(firstNonEmpty(id, unique_id, phone)).replace(/[^\w-]/g, "");
  return owner.slice(0, 80) || "account";
}

const scopedKey = async (name: string) => `@sarvo_crypto_v2_cache_v4:${await cacheOwner()}:${name}`;

/**
 * When the app came back last, or was started: Android may have ended it meanwhile. Deposits are paid in another one, so
 * what was known of money before is out of date.
 */
let returnedAt = Date.now();
onForeground(() => {
  returnedAt = Date.now();
  forgetLoads();
});

function isLive(name: string, { value, savedAt }: Entry): boolean {
  const isOutdated = !name.startsWith(SERVICES) && savedAt <= returnedAt;
  return !isOutdated && isFresh(savedAt, cacheTtlMs(name, value));
}

async function readCache(key: string, name: string): Promise<Entry | null> {
  const known = held.get(key);
  if (known && isLive(name, known)) return known;
  held.delete(key);

  const stored = await readJson(key);
  if (!isRecord(stored) || !("value" in stored)) return null;
  const entry = { value: stored.value, savedAt: toNumber(stored.savedAt) };
  if (isLive(name, entry)) {
    held.set(key, entry);
    return entry;
  }
  await storage.removeItem(key).catch(() => undefined);
  return null;
}

async function writeCache(key: string, value: unknown): Promise<void> {
  const entry = { value, savedAt: Date.now() };
  held.set(key, entry);
  await writeJson(key, entry).catch(() => undefined);
}

/**
 * The entry while it lives, else what `load` brings. Whoever asks while a load runs gets its result. `read` makes either
 * of them ours.
 */
export async function cachedQuery<T>(
  name: string,
  load: () => Promise<unknown>,
  read: (value: unknown) => T,
  { force = false } = {},
): Promise<T> {
  const isSameOwner = captureOwner();
  const key = await scopedKey(name);
  const known = force ? null : await inTurn(() => readCache(key, name));
  if (known) return read(known.value);

  const running = loads.get(key);
  if (running) return read(await running);

  const startedAt = generation;
  const isUpToDate = () => startedAt === generation && isSameOwner();
  const flight = load()
    .then(async (value) => {
      await inTurn(async () => isUpToDate() && writeCache(key, value));
      return value;
    })
    .finally(() => {
      if (loads.get(key) === flight) loads.delete(key);
    });
  loads.set(key, flight);
  return read(await flight);
}

export async function storeInCache(name: string, value: unknown): Promise<void> {
  const key = await scopedKey(name);
  await inTurn(() => writeCache(key, value));
}

const DROPPED = "sarvo:crypto:dropped";

/** For screens that show what was dropped. */
export const subscribeDropped = (listener: () => void): (() => void) => appEvents.on(DROPPED, listener);

/** Forgets the account's entries whose names begin so, and what is on its way for any. */
export async function dropFromCache(...names: string[]): Promise<void> {
  forgetLoads();
  const beginnings = await Promise.all(names.map(scopedKey));
  const isMeant = (key: string) => beginnings.some((beginning) => key.startsWith(beginning));
  await inTurn(async () => {
    for (const key of [...held.keys()].filter(isMeant)) held.delete(key);
    await storage.multiRemove((await storage.getAllKeys()).filter(isMeant));
  }).catch(() => undefined);
  appEvents.emit(DROPPED);
}

// The rials are those of the whole app. What moves the wallet's own money sees to its entries itself.
subscribeOperationsMutations(({ category }) => {
  if (category !== "crypto") void dropFromCache("balances");
});
