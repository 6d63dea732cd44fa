/*
 * Writes the texts with which an import asks its questions and reports its result. Amounts are
 * derived from the ledgers through the same summaries and totals as the book itself, so they agree
 * with what the list shows. Nothing here changes a ledger.
 */
import { bidiLtr } from "../../../lib/display";
import { rialsText } from "../../../lib/money";
import { balanceText } from "../balanceText";
import type { DebtPayment } from "../model/entries";
import type { DebtLedger } from "../model/ledger";
import { aggregateLedgerCustomers } from "../model/summaries";
import { formatDate } from "../statement/formatDate";
import { bookTotals } from "./bookList";

/**
 * Stands for a customer missing from the old book, who is reported as having had 0 before.
 */
const NO_DEBTS = { balance: 0, excess: 0 };

/** Lists the customers whose balance has changed, with the old and the new balance. */
export function balanceChanges(before: DebtLedger | null, after: DebtLedger): string {
  // Without an old book the map is empty, and every customer is compared with 0.
  const known = new Map(
    (before ? aggregateLedgerCustomers(before) : []).map((customer) => [customer.customerKey, customer]),
  );
  // Goes through the new book only, so a customer found only in the old one isn't listed.
  const changes = aggregateLedgerCustomers(after).flatMap((customer) => {
    const then = balanceText(known.get(customer.customerKey) ?? NO_DEBTS);
    const now = balanceText(customer);
    // Compares the texts, which cover both directions: going from owing 300 to being owed 400 is a
    // change. Customers whose text stays the same are left out.
    return now === then ? [] : [`${customer.name}: كان ${then}، وصار ${now}`];
  });
  return changes.length ? ["تغير رصيد:", ...changes].join("\n") : "لم يتغير رصيد أي عميل.";
}

export function replacementWarning(ledger: DebtLedger): string {
  // This total leaves out archived customers, while the two counts below include every entry of
  // the ledger.
  const { balance } = bookTotals(aggregateLedgerCustomers(ledger));
  const debts = bidiLtr(ledger.items.length);
  const payments = bidiLtr(ledger.payments.length);
  return `سيُحذف ما في هذا الدفتر: عمليات الدين (${debts}) والدفعات (${payments}) والمستحق ${rialsText(balance, 2)}، ويبقى ما في الملف وحده.\n\n«دمج» يضيف ما في الملف ولا يحذف شيئًا.`;
}

/** All `payments` must be of the same customer. */
export function copiesQuestion(payments: readonly DebtPayment[]): string {
  const lines = payments.map(
    ({ amount, timestamp }) => `${rialsText(amount, 2)} • ${bidiLtr(formatDate(timestamp, true))}`,
  );
  // The first payment names the customer for all of them; an empty list gives an empty name.
  const name = payments[0]?.customerName ?? "";
  return `دفع ${name}:\n${lines.join("\n")}\n\nوفي الملف دفعة بالمبلغ نفسه في وقت قريب. إن سُجلت الدفعة نفسها على الهاتفين فاحسبها مرة واحدة.`;
}
