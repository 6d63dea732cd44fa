/*
 * Checks the filters, the search, the totals and the avatars of the book. One ledger is built by
 * the model's own functions when the module loads, and its summaries are shared by the tests,
 * which only read them. The names, spellings and amounts in it are chosen for the cases below, so
 * a change to one debt can alter several expectations.
 */
import { addDebtItemToLedger, addPaymentToLedger, archiveCustomerProfile } from "../model/changes";
import { normalizeDebtLedger } from "../model/ledger";
import { aggregateLedgerCustomers } from "../model/summaries";
import { getAvatarColor, getInitials } from "./avatar";
import { bookTotals, visibleCustomers, type BookFilter } from "./bookList";

/**
 * The timestamps fall from 5 to 1, so customers who owe something are expected in the order
 * written here.
 */
const debts = [
  { customerName: "أحمد علي", amount: 1250.5, phone: "771234567", serviceName: "باقة الشهر", timestamp: 5 },
  { customerName: "سالم", amount: 300, timestamp: 4 },
  { customerName: "هدى", amount: 70, timestamp: 3 },
  { customerName: "أحمد صالح الحداد", amount: 20, phone: "733111222", timestamp: 2 },
  { customerName: "رؤى عبد الله", amount: 10, timestamp: 1 },
];
/**
 * Starts with a customer who has no entries and must therefore appear in no list.
 */
let ledger = debts.reduce(addDebtItemToLedger, normalizeDebtLedger({ customers: [{ name: "بلا ديون" }] }));
// Pays the 300 in full, which moves this customer to the paid list and behind the debtors in
// "all".
ledger = addPaymentToLedger(ledger, { customerName: "سالم", amount: 300 });
/**
 * The name ends in another letter than in the debt above. Archiving works only if both spellings
 * lead to the same customer.
 */
const customers = aggregateLedgerCustomers(archiveCustomerProfile(ledger, "هدي"));

// Spelling, digits, spaces and invisible direction marks may differ from the stored text, and the
// words may come from the name and the phone together. All words must fit one customer, so two
// customers' names in one search find nobody.
test.each<[BookFilter, string, string[]]>([
  ["open", "", ["أحمد علي", "أحمد صالح الحداد", "رؤى عبد الله"]],
  ["paid", "", ["سالم"]],
  ["all", "", ["أحمد علي", "أحمد صالح الحداد", "رؤى عبد الله", "سالم"]],
  ["archived", "", ["هدى"]],
  ["archived", "سالم", []],
  ["all", "آحمد ع", ["أحمد علي"]],
  ["all", "٧٧١ ٢٣٤ ٥", ["أحمد علي"]],
  ["all", "\u202A+967 771-234-567\u202C", ["أحمد علي"]],
  ["all", "234 567 1", []],
  ["all", "باقه", ["أحمد علي"]],
  ["all", "احمد الحدّاد", ["أحمد صالح الحداد"]],
  ["all", "٧٣٣ ١١١ احمد", ["أحمد صالح الحداد"]],
  ["all", "روى عبدالله", ["رؤى عبد الله"]],
  ["all", "احمد سالم", []],
  ["all", "1,250.5", ["أحمد علي"]],
  ["all", "١٬٢٥٠٫٥", ["أحمد علي"]],
])("the filter %j with the search %j shows %j", (filter, search, names) => {
  expect(visibleCustomers(customers, filter, search).map(({ name }) => name)).toEqual(names);
});

// 1250.5 + 300 + 20 + 10 = 1580.5, less the 300 paid = 1280.5. The archived 70 is in none of
// these.
test("archived customers stay out of the totals", () => {
  expect(bookTotals(customers)).toEqual({ totalDebt: 1580.5, totalPaid: 300, balance: 1280.5, debtors: 3 });
});

test("an avatar shows one or two letters, always in the same colour", () => {
  // The article alone is kept, as nothing follows it; a third word is ignored; blanks alone give
  // the question mark.
  const names = ["سالم", "أحمد الحداد", "ال", " ali  saleh omar ", "  "];
  expect(names.map(getInitials)).toEqual(["س", "أح", "ا", "AS", "؟"]);
  expect(getAvatarColor("سالم")).toBe(getAvatarColor("سالم"));
  expect(getAvatarColor("")).toBe("#2563EB");
});
