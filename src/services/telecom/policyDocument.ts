import { positiveNumber } from "../../lib/numbers";
import { normalizeUserRegion, type Region } from "../../lib/regions";
import { text } from "../../lib/text";
import { asList, asRecord, firstNonEmpty, isRecord, type Values } from "../../lib/values";
import { isDone } from "../replies";

export const TELECOM_POLICY_SCHEMA_VERSION = 2;

/** An order settled in the user's own region. */
export const SETTLEMENT_MODE_REGIONAL = "regional";
/** An order on the north route, paid from a wallet of the south at the cross-region exchange rate. */
export const SETTLEMENT_MODE_SOUTH_TO_NORTH = "south_to_north";

/** One way of recharging a line. */
export interface RechargeMode {
  key: string;
  serviceKey: string;
  /** The name shown to the user. */
  label: string;
  /** Advisory: quotes take the rate of the service. */
  unitRate: number;
  rateKey: string;
}

interface NetworkRechargeModes {
  rechargeModes: RechargeMode[];
}

/** Wallet rials per rial of nominal value. */
type ServiceRates = Partial<Record<"unified" | Region, number>>;

/** One priced service. */
export interface TelecomService {
  serviceKey: string;
  network: string;
  label: string;
  /** A unified service has one rate for both routes. */
  pricingScope: "unified" | "regional";
  crossRegionEnabled: boolean;
  /** "stored_package" takes the prices of `offers`, anything else those of `rates`. */
  pricingMode: string;
  /** As the server sent them, by offer id: `baseMillis` and `prices` {`south`, `north`} in thousandths of a rial. */
  offers: Values;
  rates: ServiceRates;
}

interface CrossRegionRule {
  mode: typeof SETTLEMENT_MODE_SOUTH_TO_NORTH;
  available: boolean;
  enabled: boolean;
  providerRoute: "north";
  /** Wallet rials per rial of the north price. */
  exchangeRate: number;
  eligibleNetworks: string[];
  eligiblePrefixes: string[];
  networks: Record<string, NetworkRechargeModes>;
}

/** The server's rules and prices for telecom orders in one region. */
export interface TelecomPolicy {
  schemaVersion: typeof TELECOM_POLICY_SCHEMA_VERSION;
  revision: number;
  loaded: true;
  /** "server", "cache", "server_hint" or "builtin". */
  source: string;
  sessionRegion: Region;
  regionalRoute: Region;
  /** Epoch ms. */
  receivedAt: number;
  networks: Record<string, NetworkRechargeModes>;
  services: Record<string, TelecomService>;
  crossRegion: CrossRegionRule;
}

export const CROSS_REGION_NETWORKS: readonly string[] = ["ym", "yemen4g"];
export const CROSS_REGION_PREFIXES: readonly string[] = ["77", "78", "10"];

const key = (value: unknown) => text(value).toLowerCase();

/** Drops entries without a key or label, and the later one of two with the same key. */
export function cleanRechargeModes(value: unknown): RechargeMode[] {
  const modes = new Map<string, RechargeMode>();
  for (const entry of asList(value).map(asRecord)) {
    const mode: RechargeMode = {
      key: text(entry.key),
      serviceKey: key(firstNonEmpty(entry.serviceKey, entry.service_key)),
      label: text(entry.label),
      unitRate: positiveNumber(firstNonEmpty(entry.unitRate, entry.unit_rate)),
      rateKey: key(firstNonEmpty(entry.rateKey, entry.rate_key)),
    };
    if (mode.key && mode.label && !modes.has(mode.key)) modes.set(mode.key, mode);
  }
  return [...modes.values()];
}

function readNetworks(value: unknown): Record<string, NetworkRechargeModes> {
  return Object.fromEntries(
    Object.entries(asRecord(value)).map(([network, entry]) => [
      key(network),
      { rechargeModes: cleanRechargeModes(asRecord(entry).rechargeModes) },
    ]),
  );
}

function readRates(value: unknown): ServiceRates {
  const rates = asRecord(value);
  const names = ["unified", "south", "north"] as const;
  return Object.fromEntries(
    names.map((name) => [name, positiveNumber(rates[name])] as const).filter(([, rate]) => rate > 0),
  );
}

function readService(recordKey: string, value: unknown): TelecomService {
  const entry = asRecord(value);
  const serviceKey = key(firstNonEmpty(entry.serviceKey, entry.service_key, recordKey));
  return {
    serviceKey,
    network: key(entry.network),
    label: text(entry.label) || serviceKey,
    pricingScope:
      key(firstNonEmpty(entry.pricingScope, entry.pricing_scope)) === "unified" ? "unified" : "regional",
    crossRegionEnabled: entry.crossRegionEnabled === true || entry.cross_region_enabled === true,
    pricingMode: String(entry.pricingMode || "amount"),
    offers: asRecord(entry.offers),
    rates: readRates(entry.rates),
  };
}

function readServices(value: unknown): Record<string, TelecomService> {
  return Object.fromEntries(
    Object.entries(asRecord(value))
      .map(([recordKey, entry]) => readService(recordKey, entry))
      .filter((service) => service.serviceKey && service.network)
      .map((service) => [service.serviceKey, service]),
  );
}

function readCrossRegion(value: unknown): CrossRegionRule {
  const rule = asRecord(value);
  return {
    mode: SETTLEMENT_MODE_SOUTH_TO_NORTH,
    available: rule.available === true,
    enabled: rule.enabled === true,
    providerRoute: "north",
    exchangeRate: positiveNumber(rule.exchangeRate),
    eligibleNetworks: Array.isArray(rule.eligibleNetworks)
      ? rule.eligibleNetworks.map(key).filter((network) => CROSS_REGION_NETWORKS.includes(network))
      : [...CROSS_REGION_NETWORKS],
    eligiblePrefixes: Array.isArray(rule.eligiblePrefixes)
      ? rule.eligiblePrefixes.map((prefix) => text(prefix).replace(/\D/g, "")).filter(Boolean)
      : [...CROSS_REGION_PREFIXES],
    networks: readNetworks(rule.networks),
  };
}

/** A reply must report success; a stored policy must have `loaded`. */
function isTelecomPolicyDocument(value: unknown): value is Values {
  return (
    isRecord(value) &&
    Boolean(value.networks) &&
    Number(value.schemaVersion) === TELECOM_POLICY_SCHEMA_VERSION &&
    (isDone(value) || value.loaded === true)
  );
}

export interface PolicyOrigin {
  /** The region of a document that names none. */
  fallbackRegion?: unknown;
  source?: string;
  receivedAt?: number;
}

export function normalizeTelecomPolicy(document: unknown, origin: PolicyOrigin = {}): TelecomPolicy | null {
  if (!isTelecomPolicyDocument(document)) return null;
  const sessionRegion = normalizeUserRegion(firstNonEmpty(document.sessionRegion, origin.fallbackRegion));
  const receivedAt = positiveNumber(firstNonEmpty(origin.receivedAt, document.receivedAt));
  return {
    schemaVersion: TELECOM_POLICY_SCHEMA_VERSION,
    revision: Math.trunc(positiveNumber(firstNonEmpty(document.revision, document.policyRevision))),
    loaded: true,
    source: text(firstNonEmpty(origin.source, document.source, "server")),
    sessionRegion,
    regionalRoute: normalizeUserRegion(firstNonEmpty(document.regionalRoute, sessionRegion)),
    receivedAt: receivedAt || (origin.source === "server" ? Date.now() : 0),
    networks: readNetworks(document.networks),
    services: readServices(document.services),
    crossRegion: readCrossRegion(document.crossRegion),
  };
}
