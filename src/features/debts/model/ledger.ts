import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { textOrder } from "../../../lib/textOrder";
import { asList, asRecord, firstNonEmpty, isRecord, type Values } from "../../../lib/values";
import {
  createCustomerProfile,
  DEBT_CUSTOMER_STATUS,
  readCustomers,
  readDebtItems,
  readPayments,
  type DebtCustomerProfile,
  type DebtItem,
  type DebtPayment,
} from "./entries";
import { migrateLegacyRecords, type LedgerParts } from "./legacyRecords";
import { withOwnIds } from "./recordIds";

export const DEBT_LEDGER_VERSION = 4;

/** The whole book of one account, as it is stored. It is never changed; each change makes a new one. */
export interface DebtLedger {
  schemaVersion: typeof DEBT_LEDGER_VERSION;
  /** The scope of the account that owns the book. */
  ownerKey?: string;
  updatedAt: string;
  /** By name. */
  customers: DebtCustomerProfile[];
  /** Newest first. */
  items: DebtItem[];
  /** Newest first. */
  payments: DebtPayment[];
}

/** Hermes is slow to sort a long list, even one that is in order already. */
function sorted<T>(list: T[], compare: (a: T, b: T) => number): T[] {
  const isInOrder = list.every((entry, index) => index === 0 || compare(list[index - 1]!, entry) <= 0);
  return isInOrder ? list : list.sort(compare);
}

/** Books and lists that are normalized already. A change leaves most of a large book as it is, so it isn't read again. */
const finished = new WeakSet<object>();

/** One entry per id. A later one replaces an earlier one. */
function uniqueNewestFirst<T extends { id: string; timestamp: number }>(entries: T[]): T[] {
  if (finished.has(entries)) return entries;
  const byId = new Map(entries.map((entry) => [entry.id, entry]));
  const list = sorted([...byId.values()], (a, b) => b.timestamp - a.timestamp);
  finished.add(list);
  return list;
}

/** The later profile's fields win, but nothing that is known gets lost. */
function mergeProfiles(known: DebtCustomerProfile, later: DebtCustomerProfile): DebtCustomerProfile {
  return {
    ...later,
    phones: [...new Set([...known.phones, ...later.phones])],
    status: known.status === DEBT_CUSTOMER_STATUS.ARCHIVED ? known.status : later.status,
    createdAt: known.createdAt,
  };
}

const arabicOrder = textOrder("ar");
const byArabicName = (a: { name: string }, b: { name: string }) => arabicOrder(a.name, b.name);

/** One profile per customer, also for customers who are only named in a debt or a payment. */
function collectCustomers({ customers, items, payments }: LedgerParts): DebtCustomerProfile[] {
  const byKey = new Map<string, DebtCustomerProfile>();
  const add = (profile: DebtCustomerProfile) => {
    const known = byKey.get(profile.customerKey);
    byKey.set(profile.customerKey, known ? mergeProfiles(known, profile) : profile);
  };
  const addNamed = (customerKey: string, name: string, phone: string) => {
    const known = byKey.get(customerKey);
    const isKnown = known && (!phone || known.phones.includes(phone));
    if (!isKnown) add(createCustomerProfile({ name: known?.name ?? name, phone }));
  };

  customers.forEach(add);
  for (const { customerKey, name, phone } of items) addNamed(customerKey, name, phone);
  for (const { customerKey, name } of payments) addNamed(customerKey, name, "");
  return sorted([...byKey.values()], byArabicName);
}

/** Makes a book from entries that are valid already. */
export function composeLedger({
  ownerKey,
  updatedAt = new Date().toISOString(),
  ...parts
}: LedgerParts & { ownerKey?: string; updatedAt?: string }): DebtLedger {
  const items = uniqueNewestFirst(parts.items);
  const payments = uniqueNewestFirst(parts.payments);
  const ledger: DebtLedger = {
    schemaVersion: DEBT_LEDGER_VERSION,
    ...(ownerKey && { ownerKey }),
    updatedAt,
    customers: collectCustomers({ customers: parts.customers, items, payments }),
    items,
    payments,
  };
  finished.add(ledger);
  return ledger;
}

const isFinished = (value: unknown): value is DebtLedger => finished.has(value as object);

/**
 * Earlier versions took a name with invisible marks for another customer. If either one was active, both are now: the debts
 * of an archived customer aren't in the totals.
 */
function readProfiles(stored: readonly unknown[]): DebtCustomerProfile[] {
  const profiles = readCustomers(stored);
  const { ACTIVE } = DEBT_CUSTOMER_STATUS;
  const active = new Set(
    profiles.filter(({ status }) => status === ACTIVE).map(({ customerKey }) => customerKey),
  );
  return profiles.map((profile) =>
    active.has(profile.customerKey) ? { ...profile, status: ACTIVE } : profile,
  );
}

function readParts(value: unknown, stored: Values): LedgerParts {
  const { customers, items, payments, debts, records } = stored;
  if ([customers, items, payments].some(Array.isArray)) {
    return {
      customers: readProfiles(asList(customers)),
      items: readDebtItems(withOwnIds(asList(items).filter(isRecord))),
      payments: readPayments(withOwnIds(asList(payments).filter(isRecord))),
    };
  }
  return migrateLegacyRecords(asList(Array.isArray(value) ? value : firstNonEmpty(debts, records)));
}

/**
 * False for a book of a later version, whose update was rolled back. This version would lose the lists and entries that it
 * doesn't know.
 */
export function isKnownLedger(stored: unknown): boolean {
  const { schemaVersion, customers, items, payments, debts, records } = asRecord(stored);
  const lists = [stored, customers, items, payments, debts, records];
  return !(toNumber(schemaVersion) > DEBT_LEDGER_VERSION) && lists.some(Array.isArray);
}

/** Reads a stored or imported book of any version. Entries that can't be read are left out. */
export function normalizeDebtLedger(value: unknown): DebtLedger {
  // Reading thousands of entries again for each change would be slow.
  if (isFinished(value)) return value;
  const stored = asRecord(value);
  return composeLedger({
    ...readParts(value, stored),
    ownerKey: text(stored.ownerKey),
    updatedAt: text(stored.updatedAt) || undefined,
  });
}
