import { groupBy } from "../../../lib/groupBy";
import { roundMoney } from "../../../lib/money";
import { oncePerObject } from "../../../lib/oncePerObject";
import type { DebtCustomerProfile, DebtItem, DebtPayment } from "./entries";
import { normalizeDebtLedger } from "./ledger";

/** A customer with everything owed and paid back. */
export interface DebtorSummary extends DebtCustomerProfile {
  /** Newest first. */
  debtItems: DebtItem[];
  /** Newest first. */
  payments: DebtPayment[];
  totalDebt: number;
  totalPaid: number;
  /** What is still owed, never below 0. */
  balance: number;
  /** The overpaid amount. The next debts reduce it. */
  excess: number;
  /** The newest entry's time, 0 without entries. */
  latestTimestamp: number;
}

const customerOf = ({ customerKey }: { customerKey: string }) => customerKey;

const total = (entries: readonly { amount: number }[]) =>
  entries.reduce((sum, { amount }) => roundMoney(sum + amount), 0);

/** All customers of the book: those who owe something first, then by latest activity. */
export const aggregateLedgerCustomers = oncePerObject((value: object): DebtorSummary[] => {
  const ledger = normalizeDebtLedger(value);
  const itemsOf = groupBy(ledger.items, customerOf);
  const paymentsOf = groupBy(ledger.payments, customerOf);

  const summaries = ledger.customers.map((customer) => {
    const debtItems = itemsOf.get(customer.customerKey) ?? [];
    const payments = paymentsOf.get(customer.customerKey) ?? [];
    const totalDebt = total(debtItems);
    const totalPaid = total(payments);
    const owed = roundMoney(totalDebt - totalPaid);
    return {
      ...customer,
      debtItems,
      payments,
      totalDebt,
      totalPaid,
      balance: Math.max(0, owed),
      excess: Math.max(0, -owed),
      latestTimestamp: Math.max(0, debtItems[0]?.timestamp ?? 0, payments[0]?.timestamp ?? 0),
    };
  });
  return summaries.sort(
    (a, b) => Number(b.balance > 0) - Number(a.balance > 0) || b.latestTimestamp - a.latestTimestamp,
  );
});
