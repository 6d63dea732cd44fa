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
 * The last replies of the wallet's server, for each account, in memory and on the phone. They belong to the account, not to
 * a session, so they are still there after the next sign-in.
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
/** The entries that are out of date after money was moved. */
export const MONEY_ENTRIES = ["balances", "operations:"];
/** The lifetime of an empty list of services. */
const EMPTY_LIST_TTL_MS = MINUTE_MS / 2;

const held = new Map<string, Entry>();
const loads = new Map<string, Promise<unknown>>();
/** Increased whenever the results of running loads are out of date. */
let generation = 0;
/** Runs one read or write at a time, because each has several steps. */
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
 * When the app was last started or brought back to the front. Deposits are paid in another app, and Android may end this
 * one meanwhile, so balances and operations from before that time are out of date.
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
 * Returns the cached entry until it expires, else the result of `load`. Callers that ask during a load get its result.
 * `read` turns both into the app's own records.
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

/** For screens that show entries which were dropped, so that they load them again. */
export const subscribeDropped = (listener: () => void): (() => void) => appEvents.on(DROPPED, listener);

/** Deletes the account's entries whose names start with one of `names`, and keeps running loads out of the cache. */
export async function dropFromCache(...names: string[]): Promise<void> {
  forgetLoads();
  const prefixes = await Promise.all(names.map(scopedKey));
  const isDropped = (key: string) => prefixes.some((prefix) => key.startsWith(prefix));
  await inTurn(async () => {
    for (const key of [...held.keys()].filter(isDropped)) held.delete(key);
    await storage.multiRemove((await storage.getAllKeys()).filter(isDropped));
  }).catch(() => undefined);
  appEvents.emit(DROPPED);
}

// All parts of the app spend the same rials. The wallet's own orders drop their entries themselves.
subscribeOperationsMutations(({ category }) => {
  if (category !== "crypto") void dropFromCache("balances");
});
