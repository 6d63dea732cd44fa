import { isFresh } from "../../lib/dates";
import { toNumber } from "../../lib/numbers";
import { normalizeUserRegion, type Region } from "../../lib/regions";
import { asRecord } from "../../lib/values";
import type { KeyValueStore } from "../../platform/storageTypes";
import type { ReplyEnvelope, RequestOperation } from "../replies";
import { readJson, writeJson } from "../stored";
import { signedInRegion } from "../telecom/policy";

const LIFETIME_MS = 24 * 60 * 60 * 1000;

/** The prices are those of one region, and the next account may belong to the other. */
interface KeptCatalog {
  region: Region;
  cachedAt: number;
  data: ReplyEnvelope;
}

let heldCatalog: KeptCatalog | null = null;

/** The stored catalogue stays and serves the next call. */
export function resetTelecomCatalogState(): void {
  heldCatalog = null;
}

export interface CatalogRequest {
  request: RequestOperation;
  storage: KeyValueStore;
  cacheKey: string;
  force?: boolean;
  now?: number;
}

/** The packages catalogue, at most a day old. If the request fails, returns its reply, never an older catalogue. */
export async function getTelecomCatalog(options: CatalogRequest): Promise<ReplyEnvelope> {
  const { request, storage, cacheKey, force = false, now = Date.now() } = options;
  const region = await signedInRegion();
  const serves = (kept: KeptCatalog) =>
    kept.region === region && isFresh(kept.cachedAt, LIFETIME_MS, now) && isCatalog(kept.data);

  if (!force) {
    if (heldCatalog && serves(heldCatalog)) return heldCatalog.data;
    const stored = readKeptCatalog(await readJson(cacheKey, storage));
    if (serves(stored)) {
      heldCatalog = stored;
      return stored.data;
    }
  }

  const reply = await request("/api/packages/catalog", {}, "GET");
  if (isCatalog(reply)) {
    heldCatalog = { region, cachedAt: now, data: reply };
    await writeJson(cacheKey, heldCatalog, storage).catch(() => undefined);
  }
  return reply;
}

function readKeptCatalog(stored: unknown): KeptCatalog {
  const { region, cachedAt, data } = asRecord(stored);
  return { region: normalizeUserRegion(region), cachedAt: toNumber(cachedAt), data: asRecord(data) };
}

/** A catalogue without packages is a fault of the server, and must not be kept for a day. */
export function isCatalog(reply: ReplyEnvelope): boolean {
  return hasEntries(reply.packages) && Boolean(reply.categories);
}

/** The packages of an operator are a list, or lists by category. */
const hasEntries = (packages: unknown): boolean =>
  Array.isArray(packages) ? packages.length > 0 : Object.values(asRecord(packages)).some(hasEntries);
