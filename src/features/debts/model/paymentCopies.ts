import type { DebtPayment } from "./entries";
import { composeLedger, type DebtLedger } from "./ledger";
import { mergeEntries } from "./mergeEntries";

const DAY_MS = 24 * 60 * 60 * 1000;

const mayBeSamePayment = (one: DebtPayment, other: DebtPayment) =>
  one.customerKey === other.customerKey &&
  one.amount === other.amount &&
  Math.abs(one.timestamp - other.timestamp) < DAY_MS;

/**
 * Payments of this book that another phone may have recorded, too, in the other book. Only the agent knows whether the
 * customer paid the same amount twice in a day.
 */
export function findPaymentCopies(ledger: DebtLedger, other: DebtLedger): DebtPayment[] {
  // `mergeEntries` appends the other book's payments, with the ids that they have in this book.
  const theirs = mergeEntries(ledger, other).payments.slice(ledger.payments.length);
  const here = new Set(ledger.payments.map(({ id }) => id));
  const there = new Set(theirs.map(({ id }) => id));
  const unmatched = theirs.filter(({ id }) => !here.has(id));
  return ledger.payments.filter((payment) => {
    const place = there.has(payment.id)
      ? -1
      : unmatched.findIndex((other) => mayBeSamePayment(payment, other));
    if (place >= 0) unmatched.splice(place, 1);
    return place >= 0;
  });
}

/** Removes this book's copies. The other book's stay, so that either one can be merged into the other again. */
export function withoutPaymentCopies(ledger: DebtLedger, ids: readonly string[]): DebtLedger {
  if (!ids.length) return ledger;
  return composeLedger({ ...ledger, payments: ledger.payments.filter(({ id }) => !ids.includes(id)) });
}
