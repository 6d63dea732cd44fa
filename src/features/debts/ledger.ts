import { roundTo } from "../../lib/numbers";
import { oncePerObject } from "../../lib/oncePerObject";
import { text } from "../../lib/text";
import { asRecord } from "../../lib/values";
import {
  createDebtItem,
  readCustomers,
  readDebtItems,
  readPayments,
  type DebtCustomerProfile,
  type DebtInput,
  type DebtItem,
  type DebtPayment,
} from "./entries";

export const DEBT_LEDGER_VERSION = 4;

/** The whole book of one account, as it is stored. */
export interface DebtLedger {
  schemaVersion: typeof DEBT_LEDGER_VERSION;
  /** The scope of the account that owns the book. */
  ownerKey?: string;
  updatedAt: string;
  customers: DebtCustomerProfile[];
  /** Newest first. */
  items: DebtItem[];
  /** Newest first. */
  payments: DebtPayment[];
}

/** A customer with everything owed and paid back. */
export interface DebtorSummary extends DebtCustomerProfile {
  debtItems: DebtItem[];
  payments: DebtPayment[];
  totalDebt: number;
  totalPaid: number;
  /** What is still owed, never below 0. */
  balance: number;
  /** The newest entry's time, 0 without entries. */
  latestTimestamp: number;
}

const roundMoney = (amount: number) => roundTo(amount, 2);

/** One entry an id, the later one in the place of the earlier. */
function uniqueNewestFirst<T extends { id: string; timestamp: number }>(entries: T[]): T[] {
  const byId = new Map(entries.map((entry) => [entry.id, entry]));
  return [...byId.values()].sort((a, b) => b.timestamp - a.timestamp);
}

/** One profile a customer; the later one's fields win, but nothing that is known gets lost. */
function mergeCustomers(profiles: DebtCustomerProfile[]): DebtCustomerProfile[] {
  const byKey = new Map<string, DebtCustomerProfile>();
  for (const profile of profiles) {
    const known = byKey.get(profile.customerKey) ?? profile;
    byKey.set(profile.customerKey, {
      ...profile,
      phones: [...new Set([...known.phones, ...profile.phones])],
      status: known.status === "archived" ? "archived" : profile.status,
      createdAt: known.createdAt,
    });
  }
  return [...byKey.values()].sort((a, b) => a.name.localeCompare(b.name, "ar"));
}

export function normalizeDebtLedger(value: unknown): DebtLedger {
  const stored = asRecord(value);
  const items = uniqueNewestFirst(readDebtItems(stored.items));
  const payments = uniqueNewestFirst(readPayments(stored.payments));
  const now = new Date().toISOString();
  const named = [...items, ...payments].map((entry) => ({
    name: entry.customerName,
    phone: entry.type === "debt_item" ? entry.phone : "",
    createdAt: now,
  }));
  const ownerKey = text(stored.ownerKey);
  return {
    schemaVersion: DEBT_LEDGER_VERSION,
    ...(ownerKey && { ownerKey }),
    updatedAt: text(stored.updatedAt) || now,
    customers: mergeCustomers([...readCustomers(stored.customers), ...readCustomers(named)]),
    items,
    payments,
  };
}

function byCustomer<T extends { customerKey: string }>(entries: T[]): Map<string, T[]> {
  const grouped = new Map<string, T[]>();
  for (const entry of entries) {
    const group = grouped.get(entry.customerKey);
    if (group) group.push(entry);
    else grouped.set(entry.customerKey, [entry]);
  }
  return grouped;
}

const total = (entries: { amount: number }[]) =>
  entries.reduce((sum, { amount }) => roundMoney(sum + amount), 0);

/** Every customer of the book: who owes something first, the latest activity before earlier ones. */
export const aggregateLedgerCustomers = oncePerObject((value: object): DebtorSummary[] => {
  const ledger = normalizeDebtLedger(value);
  const items = byCustomer(ledger.items);
  const allPayments = byCustomer(ledger.payments);

  const summaries = ledger.customers.map((customer) => {
    const debtItems = items.get(customer.customerKey) ?? [];
    const payments = allPayments.get(customer.customerKey) ?? [];
    const totalDebt = total(debtItems);
    const totalPaid = total(payments);
    return {
      ...customer,
      debtItems,
      payments,
      totalDebt,
      totalPaid,
      balance: Math.max(0, roundMoney(totalDebt - totalPaid)),
      latestTimestamp: Math.max(0, debtItems[0]?.timestamp ?? 0, payments[0]?.timestamp ?? 0),
    };
  });
  return summaries.sort(
    (a, b) => Number(b.balance > 0) - Number(a.balance > 0) || b.latestTimestamp - a.latestTimestamp,
  );
});

/** A new ledger with the debt in it; refuses a debt without a name or an amount. */
export function addDebtItemToLedger(value: unknown, debt: DebtInput): DebtLedger {
  const ledger = normalizeDebtLedger(value);
  const items = [...ledger.items, createDebtItem(debt)];
  return normalizeDebtLedger({ ...ledger, items, updatedAt: new Date().toISOString() });
}
