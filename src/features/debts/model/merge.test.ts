/*
 * Merges small books built with the ledger's own functions, and checks what happens to customers
 * and payments that both sides know. Covered are archived customers, payments recorded on two
 * phones, and names in a unified spelling. The cases run in both directions where the result must
 * not depend on which book is merged into which.
 */
import { addDebtItemToLedger, addPaymentToLedger, archiveCustomerProfile } from "./changes";
import { normalizeDebtLedger } from "./ledger";
import { mergeLedgers } from "./merge";
import { findPaymentCopies, withoutPaymentCopies } from "./paymentCopies";
import { aggregateLedgerCustomers } from "./summaries";

/**
 * A debt of 10 per id. The same id in two books stands for the same debt.
 */
const book = (customerName: string, ...ids: string[]) =>
  ids.reduce(
    (ledger, id) => addDebtItemToLedger(ledger, { customerName, amount: 10, id }),
    normalizeDebtLedger({}),
  );

// Only a debt that the archiving book doesn't know, of a customer who is active in the other book,
// ends the archiving. In the last row the debt is new, but the other book has archived the
// customer as well.
test.each([
  ["here, with the same debts there", ["1"], ["1"], "archived", "active", "archived"],
  ["here, with a new debt there", ["1"], ["1", "2"], "archived", "active", "active"],
  ["there, with a new debt here", ["1", "2"], ["1"], "active", "archived", "active"],
  ["there, with the same debts here", ["1"], ["1"], "active", "archived", "archived"],
  ["in both books", ["1"], ["2"], "archived", "archived", "archived"],
])("a customer who was archived %s", (_, here, there, statusHere, statusThere, merged) => {
  const read = (ids: string[], status: string) =>
    status === "archived" ? archiveCustomerProfile(book("سالم", ...ids), "سالم") : book("سالم", ...ids);
  expect(mergeLedgers(read(here, statusHere), read(there, statusThere)).customers[0]?.status).toBe(merged);
});

test("a payment recorded on both phones can be counted once, whichever file is merged again", () => {
  const bookWithPayment = (id: string, timestamp: number, amount = 4) =>
    addPaymentToLedger(book("سالم", "1", "2"), { customerName: "سالم", amount, id, timestamp });
  const noon = Date.UTC(2026, 4, 3, 12);
  const here = addPaymentToLedger(bookWithPayment("a", noon), {
    customerName: "سالم",
    amount: 4,
    id: "a2",
    timestamp: noon,
  });
  // Ten minutes later, so well within a day of both payments here. It can be the copy of just one
  // of them.
  const there = bookWithPayment("b", noon + 600_000);
  const copies = findPaymentCopies(here, there).map(({ id }) => id);
  expect(copies).toHaveLength(1);

  const merged = mergeLedgers(withoutPaymentCopies(here, copies), there);
  // Two payments of 4 are left out of three, against two debts of 10.
  expect(aggregateLedgerCustomers(merged)).toMatchObject([{ totalDebt: 20, totalPaid: 8, balance: 12 }]);
  expect([findPaymentCopies(merged, there), findPaymentCopies(there, merged)]).toEqual([[], []]);
  // No copies: two days later, another amount, and the same ids, which the merge joins anyway.
  for (const other of [bookWithPayment("c", noon + 2 * 86_400_000), bookWithPayment("d", noon, 5), here]) {
    expect(findPaymentCopies(here, other)).toEqual([]);
  }
});

test("merging a backup of an earlier version, which rewrote the names, keeps the names as typed", () => {
  const nameAfter = (here: string, there: string) =>
    mergeLedgers(book(here, "1"), book(there, "1")).customers.map(({ name }) => name);
  // The second spelling is the unified one. The typed name wins from either side.
  expect(nameAfter("فاطمة مصطفى", "فاطمه مصطفي")).toEqual(["فاطمة مصطفى"]);
  expect(nameAfter("فاطمه مصطفي", "فاطمة مصطفى")).toEqual(["فاطمة مصطفى"]);
});
