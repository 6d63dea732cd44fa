import { digitsOnly, text, toLatinDigits } from "../../lib/text";
import { firstNonEmpty, isRecord, type Values } from "../../lib/values";

export const SUPPORTED_NETWORK_KEYS = Object.freeze(["ym", "you", "sabafon", "way", "yemen4g"] as const);

export type NetworkKey = (typeof SUPPORTED_NETWORK_KEYS)[number];

export const SUPPORTED_NETWORKS: ReadonlySet<string> = new Set(SUPPORTED_NETWORK_KEYS);

/** The operators that answer a query about a line. */
export const QUERY_SUPPORTED_NETWORKS: ReadonlySet<string> = new Set<NetworkKey>(["ym", "yemen4g"]);

type NetworkTexts = Readonly<Record<NetworkKey, string>>;

export const NETWORK_NAMES: NetworkTexts = Object.freeze({
  ym: "يمن موبايل",
  you: "YOU",
  sabafon: "سبأفون",
  way: "واي",
  yemen4g: "يمن فورجي",
});

export const NETWORK_SHORT_NAMES: NetworkTexts = Object.freeze({
  ym: "YM",
  you: "YOU",
  sabafon: "Saba",
  way: "WAY",
  yemen4g: "4G",
});

/** The first two digits of the operator's numbers, separated by "/". */
export const NETWORK_PREFIXES: NetworkTexts = Object.freeze({
  ym: "77/78",
  you: "73",
  sabafon: "71",
  way: "70",
  yemen4g: "10",
});

const NETWORK_BY_PREFIX: ReadonlyMap<string, NetworkKey> = new Map(
  SUPPORTED_NETWORK_KEYS.flatMap((key) =>
    NETWORK_PREFIXES[key].split("/").map((prefix) => [prefix, key] as const),
  ),
);

/** Every supported number starts with one of these. */
export const PHONE_PREFIXES: readonly string[] = [...NETWORK_BY_PREFIX.keys()];

const NETWORK_ALIASES: Readonly<Record<NetworkKey, readonly string[]>> = {
  ym: ["ym", "77", "78", "yemenmobile", "yemen_mobile", "yemen-mobile", "يمن موبايل"],
  you: ["you", "73"],
  sabafon: ["sabafon", "saba", "71", "سبأفون", "سبافون"],
  way: ["way", "70", "واي"],
  yemen4g: ["yemen4g", "y4g", "y4g_active", "4g", "yemen_4g", "yemen-4g", "10", "يمن فورجي"],
};

/** The words by which an operator may be named, in lower case. */
export const NETWORK_MAP: ReadonlyMap<string, NetworkKey> = new Map(
  SUPPORTED_NETWORK_KEYS.flatMap((key) => NETWORK_ALIASES[key].map((alias) => [alias, key] as const)),
);

const COMPLETE_NUMBER = new RegExp(`(?:${PHONE_PREFIXES.join("|")})\\d{7}`);

export const LOCAL_PHONE_LENGTH = 9;

export function isNetworkKey(value: unknown): value is NetworkKey {
  return typeof value === "string" && SUPPORTED_NETWORKS.has(value);
}

export const normalizeLocalizedDigits = toLatinDigits;

export const normalizePhoneDigits = digitsOnly;

/** The local number of 9 digits; shorter while the user is typing it. */
export function normalizeTelecomPhone(value: unknown): string {
  const digits = normalizePhoneDigits(value)
    .replace(/^00967/, "")
    .replace(/^967/, "");
  if (digits.length <= LOCAL_PHONE_LENGTH) return digits;
  return COMPLETE_NUMBER.exec(digits)?.[0] ?? digits.slice(0, LOCAL_PHONE_LENGTH);
}

/** The key of the operator that the word names. Any other word is returned in lower case. */
export function normalizeTelecomNetwork(value: unknown): string {
  const word = text(value).toLowerCase();
  return NETWORK_MAP.get(word) ?? word;
}

/** Two digits are enough to tell the operator. */
export function detectNetworkFromPhone(phone: unknown): NetworkKey | null {
  return NETWORK_BY_PREFIX.get(normalizeTelecomPhone(phone).slice(0, 2)) ?? null;
}

export function detectTelecomNetworkFromPhone(phone: unknown): NetworkKey | "" {
  return detectNetworkFromPhone(phone) ?? "";
}

function namedNetwork({ network, net, operator, provider, networkKey, network_key }: Values): unknown {
  return firstNonEmpty(network, net, operator, provider, networkKey, network_key);
}

/** The operator that the value or record names, else the one of the number. */
export function resolveNetwork(valueOrRecord: unknown, phone: unknown): NetworkKey | null {
  const network = normalizeTelecomNetwork(
    isRecord(valueOrRecord) ? namedNetwork(valueOrRecord) : valueOrRecord,
  );
  return isNetworkKey(network) ? network : detectNetworkFromPhone(phone);
}

export const resolveNetworkFromData = resolveNetwork;

/** Whether the number has one of the operator's prefixes. Its length isn't checked. */
export function isValidPhoneForNetwork(phone: unknown, network: unknown): boolean {
  const detected = detectNetworkFromPhone(phone);
  return detected !== null && detected === normalizeTelecomNetwork(network);
}

/** Whether the operator can be asked about this line: a complete number of an operator that answers. */
export function isTelecomQueryAllowed(phone: unknown, network: unknown): boolean {
  return (
    normalizeTelecomPhone(phone).length === LOCAL_PHONE_LENGTH &&
    QUERY_SUPPORTED_NETWORKS.has(normalizeTelecomNetwork(network)) &&
    isValidPhoneForNetwork(phone, network)
  );
}
