/*
 * Makes the edits of a debts book: adding a debt or a payment, archiving or restoring a customer,
 * and clearing a customer's entries. Each exported function normalizes the value it gets, prepares
 * only the lists that differ, and passes them to `changed`, which composes a new book with a fresh
 * `updatedAt`. The book that came in isn't modified, so a refused input leaves it as it was.
 */
import { text } from "../../../lib/text";
import {
  createCustomerProfile,
  createDebtItem,
  createPayment,
  DEBT_CUSTOMER_STATUS,
  DEBT_MESSAGES,
  type DebtCustomerProfile,
  type DebtInput,
  type PaymentInput,
} from "./entries";
import { composeLedger, normalizeDebtLedger, type DebtLedger } from "./ledger";
import type { LedgerParts } from "./legacyRecords";
import { aggregateLedgerCustomers } from "./summaries";

/** Each function returns the changed book, or throws a text of `DEBT_MESSAGES`. */

const changed = (ledger: DebtLedger, parts: Partial<LedgerParts>) =>
  composeLedger({ ...ledger, ...parts, updatedAt: new Date().toISOString() });

/** Puts the newest entry first. It replaces an earlier entry with the same id. */
const withNewest = <T extends { id: string }>(entries: readonly T[], newest: T): T[] => [
  newest,
  ...entries.filter(({ id }) => id !== newest.id),
];

export function addDebtItemToLedger(value: unknown, debt: DebtInput): DebtLedger {
  const ledger = normalizeDebtLedger(value);
  const item = createDebtItem(debt);
  // Merging this profile with a known one adds the phone to the earlier numbers and makes the new
  // spelling the shown name.
  const customer = createCustomerProfile({ name: item.name, phone: item.phone });
  // An archived customer's debts don't count in the totals, so a new debt makes the customer active.
  const customers = withStatus(ledger, item.customerKey, DEBT_CUSTOMER_STATUS.ACTIVE);
  // Merging keeps an archived status, so the appended active profile alone wouldn't reactivate the
  // customer. It stands last because the later name wins.
  return changed(ledger, {
    customers: [...customers, customer],
    items: withNewest(ledger.items, item),
  });
}

export function addPaymentToLedger(value: unknown, input: PaymentInput): DebtLedger {
  const ledger = normalizeDebtLedger(value);
  const payment = createPayment(input);
  const payer = aggregateLedgerCustomers(ledger).find(
    ({ customerKey }) => customerKey === payment.customerKey,
  );
  // Exactly the balance may be paid: with 100 owed, 100 is accepted and 100.01 is refused.
  if (payer && payment.amount > payer.balance) throw new Error(DEBT_MESSAGES.PAYMENT_EXCEEDS_BALANCE);
  return changed(ledger, { payments: withNewest(ledger.payments, payment) });
}

/**
 * Expects a key as `getCustomerKey` makes it. A key that matches no profile changes no status.
 */
function withStatus(
  { customers }: DebtLedger,
  customerKey: string,
  status: DebtCustomerProfile["status"],
): DebtCustomerProfile[] {
  const key = text(customerKey);
  const updatedAt = new Date().toISOString();
  return customers.map((customer) =>
    customer.customerKey === key ? { ...customer, status, updatedAt } : customer,
  );
}

/**
 * Debts and payments stay in the book, so restoring the customer brings back the same balance.
 */
export function archiveCustomerProfile(value: unknown, customerKey: string): DebtLedger {
  const ledger = normalizeDebtLedger(value);
  return changed(ledger, { customers: withStatus(ledger, customerKey, DEBT_CUSTOMER_STATUS.ARCHIVED) });
}

export function restoreCustomerProfile(value: unknown, customerKey: string): DebtLedger {
  const ledger = normalizeDebtLedger(value);
  return changed(ledger, { customers: withStatus(ledger, customerKey, DEBT_CUSTOMER_STATUS.ACTIVE) });
}

/** The name and the numbers stay, to be suggested later. */
export function deleteCustomerDebtsKeepProfile(value: unknown, customerKey: string): DebtLedger {
  const ledger = normalizeDebtLedger(value);
  const key = text(customerKey);
  const isOfOthers = (entry: { customerKey: string }) => entry.customerKey !== key;
  // Both lists must be cleared together, since a payment left behind would reduce debts that are
  // added later.
  return changed(ledger, {
    items: ledger.items.filter(isOfOthers),
    payments: ledger.payments.filter(isOfOthers),
  });
}
