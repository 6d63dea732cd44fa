/*
 * Builds debts, payments and customer profiles from loose values, filling gaps with defaults.
 * `createEntry` settles what debts and payments have in common, and the other builders add their
 * own fields around it. The builders throw when something essential is missing. The functions that
 * read stored lists go through the same rules but drop a record that throws, so one bad record
 * does not cost the others.
 */
import { roundTo, toNumber } from "../../lib/numbers";
import { firstText, text } from "../../lib/text";
import { asList, asRecord, type Values } from "../../lib/values";
import { getCustomerKey, normalizeCustomerName, normalizePhone } from "./customers";

export const DEBT_MESSAGES = {
  INVALID_CUSTOMER_NAME: "يرجى إدخال اسم العميل.",
  INVALID_DEBT_AMOUNT: "مبلغ الدين غير صحيح.",
} as const;

interface Entry {
  id: string;
  /**
   * Links an entry to its customer; the ledger groups debts and payments by it.
   */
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
  type: "debt_item";
  phone: string;
  serviceName: string;
  pkgName: string;
  network: string;
  operationKind: string;
  operationLabel: string;
  /** The reference of the sale where it was made. */
  sourceId: string;
}

/** One amount that a customer paid back. */
export interface DebtPayment extends Entry {
  type: "payment";
  method: string;
}

export interface DebtCustomerProfile {
  type: "customer_profile";
  id: string;
  customerKey: string;
  name: string;
  phones: string[];
  status: "active" | "archived";
  createdAt: string;
  updatedAt: string;
}

/** The record of a new debt, or a stored one; `customerName` and `amount` are what it cannot do without. */
export type DebtInput = Partial<Omit<DebtItem, "type">>;

/** What every entry has; refuses one without a name or an amount. */
function createEntry(input: Values): Omit<Entry, "id" | "source"> {
  const customerName = normalizeCustomerName(firstText(input.customerName, input.name));
  // Always derived from the normalized name. A `customerKey` in the input is ignored, so entries
  // whose names normalize alike stay together.
  const customerKey = getCustomerKey(customerName);
  // Rounded before the check below: 0.004 becomes 0 and is refused, where checking first would let
  // an entry of 0 through.
  const amount = roundTo(toNumber(input.amount), 2);
  if (!customerName) throw new Error(DEBT_MESSAGES.INVALID_CUSTOMER_NAME);
  if (amount <= 0) throw new Error(DEBT_MESSAGES.INVALID_DEBT_AMOUNT);

  const givenDate = firstText(input.createdAt, input.date);
  // The given time wins, then the given date, then now. `Date.parse` returns NaN for a date it
  // cannot read, which is falsy like 0, so the chain moves on. A timestamp of 0 therefore counts
  // as missing.
  const timestamp = toNumber(input.timestamp) || Date.parse(givenDate) || Date.now();
  // A given date keeps its own text; only a missing one is written out from the timestamp.
  const date = givenDate || new Date(timestamp).toISOString();
  const note = text(input.note);
  return { customerKey, customerName, name: customerName, amount, note, date, createdAt: date, timestamp };
}

function newId(): string {
  // Eight random base-36 characters keep ids made in the same millisecond apart. A random 0.5, for
  // example, gives 18 and so the character "i".
  const characters = Array.from({ length: 8 }, () => Math.floor(Math.random() * 36).toString(36));
  return `${Date.now()}-${characters.join("")}`;
}

/** Recorded twice, one sale keeps one id and so stays one debt. */
export function createDebtItem(input: Values): DebtItem {
  const entry = createEntry(input);
  const sourceId = text(input.sourceId);
  // A given `id` wins. Otherwise the sale's reference "A7" gives "debt-item-A7" every time, and
  // only an entry with neither gets a random id. The two name fields stand in for each other
  // before the general word is used.
  return {
    type: "debt_item",
    id: text(input.id) || `debt-item-${sourceId || newId()}`,
    ...entry,
    phone: normalizePhone(input.phone),
    serviceName: firstText(input.serviceName, input.pkgName, "دين"),
    pkgName: firstText(input.pkgName, input.serviceName, "دين"),
    network: text(input.network),
    operationKind: text(input.operationKind),
    operationLabel: text(input.operationLabel),
    source: text(input.source) || "manual",
    sourceId,
  };
}

export function createCustomerProfile(input: Values): DebtCustomerProfile {
  const name = normalizeCustomerName(firstText(input.name, input.customerName));
  if (!name) throw new Error(DEBT_MESSAGES.INVALID_CUSTOMER_NAME);
  const customerKey = getCustomerKey(name);
  // Numbers are normalized before the `Set` below sees them, so two spellings that normalize alike
  // are kept once. Those that come out empty are dropped.
  const phones = [input.phone, ...asList(input.phones)].map(normalizePhone).filter(Boolean);
  const createdAt = firstText(input.createdAt, input.date) || new Date().toISOString();
  // The id follows from the key, so one customer gets the same id at each reading. Any status
  // other than "archived", a missing one included, is read as active.
  return {
    type: "customer_profile",
    id: `customer-${customerKey}`,
    customerKey,
    name,
    phones: [...new Set(phones)],
    status: input.status === "archived" ? "archived" : "active",
    createdAt,
    updatedAt: text(input.updatedAt) || createdAt,
  };
}

/** Reads stored entries; one that cannot be read is left out. */
function readEach<T>(stored: unknown, read: (entry: Values) => T): T[] {
  // Each record becomes a list of one or of none, which `flatMap` joins, so a refused record
  // leaves no gap.
  return asList(stored).flatMap((entry) => {
    try {
      return [read(asRecord(entry))];
    } catch {
      return [];
    }
  });
}

function ofType(type: string, stored: unknown): unknown[] {
  // Needed because the builders set the type without looking at the stored one: a payment among
  // the items would otherwise be read as a debt.
  return asList(stored).filter((entry) => asRecord(entry).type === type);
}

export function readDebtItems(stored: unknown): DebtItem[] {
  // An entry without a `sourceId` takes its own id as one. The source is filled in here because
  // `createDebtItem` would call it "manual".
  return readEach(ofType("debt_item", stored), (entry) =>
    createDebtItem({
      ...entry,
      source: firstText(entry.source, "ledger"),
      sourceId: firstText(entry.sourceId, entry.id),
    }),
  );
}

export function readPayments(stored: unknown): DebtPayment[] {
  // A payment without a usable name or amount makes `createEntry` throw, and `readEach` then
  // leaves it out.
  return readEach(ofType("payment", stored), (entry) => ({
    type: "payment",
    id: text(entry.id) || `payment-${newId()}`,
    ...createEntry({ ...entry, note: firstText(entry.note, "دفعة") }),
    method: firstText(entry.method, "cash"),
    source: firstText(entry.source, "ledger"),
  }));
}

export function readCustomers(stored: unknown): DebtCustomerProfile[] {
  // Not filtered by type, unlike the two above. `normalizeDebtLedger` relies on this when it
  // passes bare names, phones and dates taken from entries to get profiles for their customers.
  return readEach(stored, createCustomerProfile);
}
