import { roundMoney } from "../../../lib/money";
import { oncePerObject } from "../../../lib/oncePerObject";
import { firstText, singleSpaced, text, visibleText } from "../../../lib/text";
import { readAmount } from "../../../lib/typedAmount";
import { asList, asRecord, type Values } from "../../../lib/values";
import { correctedNow } from "../../../services/serverClock";
import { getCustomerKey, normalizePhone } from "./customers";
import { firstMoment } from "./entryTime";

/** The entries of a debts book. Stored ones are read by the same rules as new ones. */

export const DEBT_ENTRY_TYPES = {
  CUSTOMER: "customer_profile",
  DEBT_ITEM: "debt_item",
  PAYMENT: "payment",
} as const;

export const DEBT_CUSTOMER_STATUS = { ACTIVE: "active", ARCHIVED: "archived" } as const;

export const DEBT_MESSAGES = {
  INVALID_CUSTOMER_NAME: "يرجى إدخال اسم العميل.",
  INVALID_DEBT_AMOUNT: "مبلغ الدين غير صحيح.",
  INVALID_PAYMENT_AMOUNT: "مبلغ التسديد غير صحيح.",
  PAYMENT_EXCEEDS_BALANCE: "مبلغ التسديد أكبر من المبلغ المستحق.",
  INVALID_BACKUP: "ملف النسخة الاحتياطية غير صالح.",
  EMPTY_BACKUP: "لا توجد بيانات ديون صالحة داخل الملف.",
} as const;

export interface DebtCustomerProfile {
  type: typeof DEBT_ENTRY_TYPES.CUSTOMER;
  id: string;
  customerKey: string;
  /** As it was typed last. */
  name: string;
  /** Each once, in the order they became known. */
  phones: string[];
  status: (typeof DEBT_CUSTOMER_STATUS)[keyof typeof DEBT_CUSTOMER_STATUS];
  createdAt: string;
  updatedAt: string;
}

interface Entry {
  id: string;
  customerKey: string;
  customerName: string;
  /** The same as `customerName`. */
  name: string;
  /** Rials, above 0, at most two decimals. */
  amount: number;
  note: string;
  source: string;
  date: string;
  /** The same as `date`. */
  createdAt: string;
  /** Epoch ms. */
  timestamp: number;
}

/** One amount that a customer owes. */
export interface DebtItem extends Entry {
  type: typeof DEBT_ENTRY_TYPES.DEBT_ITEM;
  /** The number that the sale was for. */
  phone: string;
  serviceName: string;
  pkgName: string;
  network: string;
  operationKind: string;
  operationLabel: string;
  /** The reference of the sale in the operations log. */
  sourceId: string;
}

/** One amount that a customer paid back. */
export interface DebtPayment extends Entry {
  type: typeof DEBT_ENTRY_TYPES.PAYMENT;
  method: string;
}

/** A new debt, or a stored one. `customerName` and `amount` are required. */
export type DebtInput = Partial<Omit<DebtItem, "type">>;
export type PaymentInput = Partial<Omit<DebtPayment, "type">>;

function newId(): string {
  const characters = Array.from({ length: 8 }, () => Math.floor(Math.random() * 36).toString(36));
  return `${Date.now()}-${characters.join("")}`;
}

const UNNAMED = "عميل بلا اسم";

/** Ignores a stored key and makes it from the name: with another key the customer's list would lack the entry. */
function readCustomer(...names: unknown[]) {
  const typed = firstText(...names);
  // Invisible marks can turn round an amount beside the name.
  const name = singleSpaced(visibleText(typed));
  const customerKey = getCustomerKey(name);
  if (customerKey) return { customerKey, customerName: name, name };
  // Earlier versions accepted a name of nothing but invisible marks, and what that customer owes must not get lost.
  if (/\p{Cf}/u.test(typed)) return readCustomer(UNNAMED);
  throw new Error(DEBT_MESSAGES.INVALID_CUSTOMER_NAME);
}

/** Older files also have amounts as typed, such as "1,500". */
export function readMoney(value: unknown): number {
  return roundMoney(typeof value === "string" ? readAmount(value) : value);
}

function readOwnAmount(input: Values, refusal: string): number {
  const amount = readMoney(input.amount);
  if (amount <= 0) throw new Error(refusal);
  return amount;
}

const momentOf = ({ timestamp, createdAt, date }: Values) => firstMoment(timestamp, createdAt, date);

function readTime(input: Values) {
  const timestamp = momentOf(input) || correctedNow().getTime();
  const date = firstText(input.createdAt, input.date) || new Date(timestamp).toISOString();
  return { date, createdAt: date, timestamp };
}

/** Entries without a time of their own. Their timestamp is a substitute. */
const undated = new WeakSet<object>();
export const isUndated = (entry: DebtItem | DebtPayment) => undated.has(entry);

export function markUndated<T extends DebtItem | DebtPayment>(entry: T): T {
  undated.add(entry);
  return entry;
}

export function createCustomerProfile(input: Values): DebtCustomerProfile {
  const { customerKey, name } = readCustomer(input.name, input.customerName);
  const phones = [input.phone, ...asList(input.phones)].map(normalizePhone).filter(Boolean);
  const createdAt = firstText(input.createdAt, input.date) || new Date().toISOString();
  return {
    type: DEBT_ENTRY_TYPES.CUSTOMER,
    id: `customer-${customerKey}`,
    customerKey,
    name,
    phones: [...new Set(phones)],
    status:
      input.status === DEBT_CUSTOMER_STATUS.ARCHIVED
        ? DEBT_CUSTOMER_STATUS.ARCHIVED
        : DEBT_CUSTOMER_STATUS.ACTIVE,
    createdAt,
    updatedAt: text(input.updatedAt) || createdAt,
  };
}

/** The id is made from `sourceId`, so a sale that is recorded twice stays one debt. */
export function createDebtItem(input: Values, unnamedSource = "manual"): DebtItem {
  const customer = readCustomer(input.customerName, input.name);
  const amount = readOwnAmount(input, DEBT_MESSAGES.INVALID_DEBT_AMOUNT);
  const sourceId = text(input.sourceId);
  const item: DebtItem = {
    type: DEBT_ENTRY_TYPES.DEBT_ITEM,
    id: text(input.id) || `debt-item-${sourceId || newId()}`,
    ...customer,
    phone: normalizePhone(input.phone),
    amount,
    serviceName: visibleText(firstText(input.serviceName, input.pkgName)) || "دين",
    pkgName: visibleText(firstText(input.pkgName, input.serviceName)) || "دين",
    network: text(input.network),
    operationKind: text(input.operationKind),
    operationLabel: text(input.operationLabel),
    source: firstText(input.source, unnamedSource),
    sourceId,
    note: visibleText(input.note),
    ...readTime(input),
  };
  return momentOf(input) ? item : markUndated(item);
}

export function createPayment(input: Values, unnamedSource = "manual"): DebtPayment {
  const customer = readCustomer(input.customerName, input.name);
  const amount = readOwnAmount(input, DEBT_MESSAGES.INVALID_PAYMENT_AMOUNT);
  const payment: DebtPayment = {
    type: DEBT_ENTRY_TYPES.PAYMENT,
    id: text(input.id) || `payment-${newId()}`,
    ...customer,
    amount,
    note: visibleText(input.note) || "دفعة",
    method: firstText(input.method, "cash"),
    source: firstText(input.source, unnamedSource),
    ...readTime(input),
  };
  return momentOf(input) ? payment : markUndated(payment);
}

/** Reads stored entries; one that cannot be read is left out. */
function readEach<T>(stored: readonly unknown[], type: string | null, read: (entry: Values) => T): T[] {
  const entries: T[] = [];
  for (const value of stored) {
    const entry = asRecord(value);
    if (type && entry.type !== type) continue;
    try {
      entries.push(read(entry));
    } catch {
      // An entry without a name or an amount isn't valid.
    }
  }
  return entries;
}

const readProfile = oncePerObject(createCustomerProfile);
const readDebtItem = oncePerObject((entry: Values) =>
  createDebtItem(text(entry.sourceId) ? entry : { ...entry, sourceId: entry.id }, "ledger"),
);
const readPayment = oncePerObject((entry: Values) => createPayment(entry, "ledger"));

export const readCustomers = (stored: readonly unknown[]): DebtCustomerProfile[] =>
  readEach(stored, null, readProfile);

export const readDebtItems = (stored: readonly unknown[]): DebtItem[] =>
  readEach(stored, DEBT_ENTRY_TYPES.DEBT_ITEM, readDebtItem);

export const readPayments = (stored: readonly unknown[]): DebtPayment[] =>
  readEach(stored, DEBT_ENTRY_TYPES.PAYMENT, readPayment);

const ENTRIES_AT_ONCE = 100;

/**
 * Reads the customers and entries of a large book a few at a time, so that the screen responds between them. They are
 * cached, so the next read of the same book is fast.
 */
export async function readInSteps(stored: Values, pause: () => Promise<void>): Promise<void> {
  for (const [list, read] of [
    [asList(stored.customers), readCustomers],
    [asList(stored.items), readDebtItems],
    [asList(stored.payments), readPayments],
  ] as const) {
    for (let place = 0; place + ENTRIES_AT_ONCE <= list.length; place += ENTRIES_AT_ONCE) {
      read(list.slice(place, place + ENTRIES_AT_ONCE));
      await pause();
    }
  }
}
