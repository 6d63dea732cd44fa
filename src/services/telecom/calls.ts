import { isFresh } from "../../lib/dates";
import { normalizeUserRegion, type Region } from "../../lib/regions";
import { toNumber } from "../../lib/numbers";
import { firstText, text } from "../../lib/text";
import { asRecord, firstNonEmpty, type Values } from "../../lib/values";
import type { KeyValueStore } from "../../platform/storageTypes";
import type { ReplyEnvelope, RequestOperation } from "../replies";
import { readJson, writeJson } from "../stored";
import { normalizePhoneDigits, normalizeTelecomNetwork, resolveNetwork } from "./operators";
import {
  absorbTelecomPolicyResponse,
  SETTLEMENT_MODE_REGIONAL,
  SETTLEMENT_MODE_SOUTH_TO_NORTH,
  signedInRegion,
} from "./policy";

const CATALOG_LIFETIME_MS = 24 * 60 * 60 * 1000;

/** Asks the operator about a line: its balance, its loan and its current offers. */
export function checkTelecomOffer(
  request: RequestOperation,
  phone: string,
  network: string,
  extraFields: object = {},
): Promise<ReplyEnvelope> {
  return request("/api/telecom/offers", {
    phone: normalizePhoneDigits(phone),
    network: normalizeTelecomNetwork(network),
    ...extraFields,
  });
}

/** Its prices are those of one region; the next account may belong to the other. */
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

/** The packages catalogue, at most a day old; a failed request gives its own reply, never an older catalogue. */
export async function getTelecomCatalog(options: CatalogRequest): Promise<ReplyEnvelope> {
  const { request, storage, cacheKey, force = false, now = Date.now() } = options;
  const region = await signedInRegion();
  const serves = (kept: KeptCatalog) =>
    kept.region === region && isFresh(kept.cachedAt, CATALOG_LIFETIME_MS, now) && isCatalog(kept.data);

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

function isCatalog(reply: ReplyEnvelope): boolean {
  return Boolean(reply.packages && reply.categories);
}

/** Whether the policy in a reply could be stored changes nothing about the reply. */
async function absorb(reply: ReplyEnvelope, order?: object): Promise<ReplyEnvelope> {
  await absorbTelecomPolicyResponse(reply, order).catch(() => undefined);
  return reply;
}

export async function refreshTelecomPolicy(request: RequestOperation): Promise<ReplyEnvelope> {
  return absorb(await request("/api/telecom/capabilities", {}, "GET"));
}

export async function telecomRecharge(request: RequestOperation, order: object): Promise<ReplyEnvelope> {
  const payload = normalizeTelecomPayload(order);
  return absorb(await request("/api/telecom/recharge", payload), payload);
}

export function telecomPackage(request: RequestOperation, order: object): Promise<ReplyEnvelope> {
  return request("/api/telecom/package", normalizeTelecomPayload(order));
}

/** Read here or left over from older screens; the server decides the route and the exchange rate itself. */
const UNSENT_FIELDS = new Set([
  "route",
  "providerRoute",
  "settlementRoute",
  "north_mode",
  "northMode",
  "northExchangeRate",
  "north_exchange_rate",
  "PSI",
  "psi",
  "AC",
  "ac",
]);

/** The order as the server takes it, whatever names the screen gave its number, operator and route. */
export function normalizeTelecomPayload(order: object = {}): Values {
  const fields = asRecord(order);
  const numbers = [fields.phone, fields.target_num, fields.number, fields.NUM];
  const phone = firstText(...numbers.map(normalizePhoneDigits));
  const network = resolveNetwork(fields, phone);
  const settlementMode = settlementModeOf(fields);
  return {
    ...Object.fromEntries(Object.entries(fields).filter(([name]) => !UNSENT_FIELDS.has(name))),
    ...(phone && { phone }),
    ...(network && { network }),
    settlementMode,
    settlement_mode: settlementMode,
  };
}

function settlementModeOf(order: Values): string {
  const named = text(firstNonEmpty(order.settlementMode, order.settlement_mode)).toLowerCase();
  if (named === SETTLEMENT_MODE_SOUTH_TO_NORTH || named === SETTLEMENT_MODE_REGIONAL) return named;
  const isNorth =
    [order.route, order.providerRoute, order.settlementRoute].includes("north") ||
    order.north_mode === true ||
    order.northMode === true;
  return isNorth ? SETTLEMENT_MODE_SOUTH_TO_NORTH : SETTLEMENT_MODE_REGIONAL;
}
