/*
 * Turns raw operation records, whose fields go by several names, into one entry per phone number,
 * and answers lookups on those entries. Everything passes through readOperation, which drops
 * records without a usable number, so the rest can rely on a full-length phone and a known
 * network. buildRecentNumbers groups the log by phone; its result is what suggestNumbers filters
 * and findLastOperations compares with newer records. Nothing is kept between calls.
 */
import { serverTime } from "../../../lib/dates";
import { toNumber } from "../../../lib/numbers";
import { firstText } from "../../../lib/text";
import { firstNonEmpty, type Values } from "../../../lib/values";
import {
  detectNetworkFromPhone,
  LOCAL_PHONE_LENGTH,
  normalizeTelecomPhone,
  type NetworkKey,
} from "../../../services/telecom/operators";
import {
  getTransactionAmount,
  isPackageHistoryTransaction,
  normalizePackageHistoryItem,
  type PackageHistoryItem,
} from "./packageHistory";

const RECENT_LIMIT = 300;
const PACKAGES_LIMIT = 10;
const SUGGESTIONS_LIMIT = 8;
const FIRST_SUGGESTING_LENGTH = 3;

/** The last operation of a number. */
export interface RecentOperationInfo {
  phone: string;
  /** The customer's name, possibly empty. */
  name: string;
  serviceName: string;
  amount: number;
  network: NetworkKey;
  /** 0 when no operation of the number has a time. */
  timestamp: number;
  packages?: PackageHistoryItem[];
}

/** A number served before, with the packages it received, newest first. */
export interface RecentNumberEntry extends RecentOperationInfo {
  packages: PackageHistoryItem[];
}

/**
 * Returns null unless the normalized phone has the full local length and belongs to a known
 * network. The field names are tried in order, as the records don't agree on them.
 */
function readOperation(operation: Values): RecentOperationInfo | null {
  const phone = normalizeTelecomPhone(firstNonEmpty(operation.phone, operation.target_num, operation.number));
  const network = detectNetworkFromPhone(phone);
  if (phone.length !== LOCAL_PHONE_LENGTH || !network) return null;
  return {
    phone,
    name: firstText(operation.customerName, operation.customer_name, operation.name),
    serviceName: firstText(
      operation.pkgName,
      operation.serviceName,
      operation.service_name,
      operation.package_name,
    ),
    amount: getTransactionAmount(operation),
    network,
    timestamp:
      toNumber(operation.timestamp) ||
      serverTime(firstNonEmpty(operation.date, operation.created_at, operation.createdAt)),
  };
}

interface PhoneHistory {
  latest: RecentOperationInfo;
  packages: Map<string, PackageHistoryItem>;
}

/**
 * Descending by time; entries without a time have 0 and sink to the end, so the limits cut them
 * off first.
 */
const newestFirst = (a: { timestamp: number }, b: { timestamp: number }) => b.timestamp - a.timestamp;

function rememberPackage(history: PhoneHistory, operation: Values, info: RecentOperationInfo): void {
  if (!isPackageHistoryTransaction(operation)) return;
  const item = normalizePackageHistoryItem(operation, info.phone, info.network, info.timestamp);
  // Packages are held by historyKey, so a package bought twice stays one item, with the later
  // purchase. On equal times the one seen first stays.
  const known = item && history.packages.get(item.historyKey);
  if (item && (!known || known.timestamp < item.timestamp)) history.packages.set(item.historyKey, item);
}

/** The numbers of the operations log, each with its latest operation and its packages, newest first. */
export function buildRecentNumbers(operations: readonly Values[]): RecentNumberEntry[] {
  const histories = new Map<string, PhoneHistory>();
  for (const operation of operations) {
    const info = readOperation(operation);
    if (!info) continue;
    // A new number starts with this operation as its latest, so latest is never missing.
    const history = histories.get(info.phone) ?? { latest: info, packages: new Map() };
    histories.set(info.phone, history);
    // The log needs no particular order. While the held operation has no time, the next one
    // replaces it whatever its own time: with times 0, 50, 20 the second is kept.
    if (!history.latest.timestamp || info.timestamp > history.latest.timestamp) history.latest = info;
    rememberPackage(history, operation, info);
  }

  // The packages are sorted before they are cut, so the oldest are the ones lost; the same goes
  // for the numbers.
  return [...histories.values()]
    .map(({ latest, packages }) => ({
      ...latest,
      packages: [...packages.values()].sort(newestFirst).slice(0, PACKAGES_LIMIT),
    }))
    .sort(newestFirst)
    .slice(0, RECENT_LIMIT);
}

/** The suggestions for the digits typed so far. For a complete number, only its own entry. */
export function suggestNumbers(
  typed: string,
  recentNumbers: readonly RecentNumberEntry[],
  isOpen: boolean,
): RecentNumberEntry[] {
  // A complete number gets its entry even while the suggestions are closed, so this check must
  // come before the one for isOpen.
  if (typed.length === LOCAL_PHONE_LENGTH) {
    return recentNumbers.filter(({ phone }) => phone === typed).slice(0, 1);
  }
  // One or two digits would match too many numbers to be useful.
  if (!isOpen || typed.length < FIRST_SUGGESTING_LENGTH || typed.length > LOCAL_PHONE_LENGTH) return [];
  return recentNumbers.filter(({ phone }) => phone.startsWith(typed)).slice(0, SUGGESTIONS_LIMIT);
}

export interface PhoneWithLastOperation {
  phone: string;
  lastTx: RecentOperationInfo | null;
}

/** The last operation of each number, from the recent list or the operations log, whichever is later. */
export function findLastOperations(
  texts: readonly string[],
  recentNumbers: readonly RecentNumberEntry[],
  operations: readonly Values[],
): PhoneWithLastOperation[] {
  const phones = texts.map(normalizeTelecomPhone).filter((phone) => phone.length === LOCAL_PHONE_LENGTH);
  // The keys drop repeated numbers and keep the order of first mention. A number with no operation
  // stays in the result with null.
  const latest = new Map<string, RecentOperationInfo | null>(phones.map((phone) => [phone, null]));
  const candidates = [...recentNumbers, ...operations.map(readOperation)];
  for (const info of candidates) {
    if (!info || !latest.has(info.phone)) continue;
    const held = latest.get(info.phone);
    // The recent list comes first among the candidates, so its entry, which also carries the
    // packages, wins when the times are equal.
    if (!held || info.timestamp > held.timestamp) latest.set(info.phone, info);
  }
  return [...latest].map(([phone, lastTx]) => ({ phone, lastTx }));
}
