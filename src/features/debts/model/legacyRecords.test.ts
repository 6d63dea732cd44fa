/*
 * Feeds records in older formats through `normalizeDebtLedger` and `mergeLedgers`, then compares
 * the entries or the totals per customer. The first tests check how one record becomes a debt, its
 * payments and a balance. The later ones are about identity: which records are the same debt when
 * ids are missing or shared, and when files are merged repeatedly or in another order. A wrong
 * match shows up as a total that is too high or too low.
 */
import { normalizeDebtLedger } from "./ledger";
import { mergeLedgers } from "./merge";
import { aggregateLedgerCustomers } from "./summaries";

const emptyBook = normalizeDebtLedger({});
/**
 * Reduces a book to name, total debt and total paid, so that a lost or doubled entry changes a
 * number.
 */
const summaries = (ledger: object) =>
  aggregateLedgerCustomers(ledger).map(({ name, totalDebt, totalPaid }) => [name, totalDebt, totalPaid]);
const amounts = (entries: { amount: number }[]) => entries.map(({ amount }) => amount);

// Each row has the record, the expected debts and payments, and the balance. The balance is
// `undefined` where the record yields no customer at all.
test.each([
  ["only flagged as a debt", { paymentType: "آجل", amount: 500 }, [500], [], 500],
  ["partly paid at once", { remainingAmount: 300, paidAmount: 200 }, [500], [200], 300],
  [
    "with an empty list of payments",
    { remainingAmount: 300, paidAmount: 200, payments: [] },
    [500],
    [200],
    300,
  ],
  [
    "with payments, which count instead of their sum",
    { remainingAmount: 100, paidAmount: 70, payments: [{ amount: 50 }, { amount: 0 }, null] },
    [150],
    [50],
    100,
  ],
  ["paid off", { saleAmount: "400", paidAmount: "400" }, [400], [400], 0],
  ["owing nothing by its first amount", { originalDebtAmount: 0, saleAmount: 500 }, [], [], undefined],
  ["of a sale that was no debt", { amount: 500 }, [], [], undefined],
])("an older record %s", (_, record, debts, paid, balance) => {
  // The name is added to each record, since a sale without a customer key is dropped.
  const ledger = normalizeDebtLedger([{ name: "سالم", ...record }]);
  expect(amounts(ledger.items)).toEqual(debts);
  expect(amounts(ledger.payments)).toEqual(paid);
  expect(aggregateLedgerCustomers(ledger)[0]?.balance).toBe(balance);
});

test("all fields of an older sale are kept", () => {
  const record = {
    id: 17,
    customerName: "سالم",
    number: "00967771234567",
    pkgName: "باقة الشهر",
    debtAmount: 500,
    date: "25/12/2023, 14:30",
    payments: [{ amount: 50, paidAt: "26/12/2023, 10:00", note: "نقدًا" }],
  };
  // `null` and "?" are skipped without affecting the record next to them.
  const { items, payments, customers } = normalizeDebtLedger({ debts: [record, null, "?"] });
  expect(items).toMatchObject([
    {
      id: "debt-item-17",
      phone: "771234567",
      serviceName: "باقة الشهر",
      source: "legacy_migration",
      date: "25/12/2023, 14:30",
      timestamp: new Date(2023, 11, 25, 14, 30).getTime(),
    },
  ]);
  // The payment has its own time, a day after that of the sale.
  expect(payments).toMatchObject([{ note: "نقدًا", timestamp: new Date(2023, 11, 26, 10).getTime() }]);
  expect(customers).toMatchObject([{ name: "سالم", phones: ["771234567"] }]);
});

test("amounts and times are read in each format of the older files", () => {
  const moment = 1_700_000_000_000;
  // The third item's timestamp of 1e300 is no possible date, so its time comes from `date`, the
  // next candidate. The moments differ by 1 ms each to show which field was read.
  const { items, payments } = normalizeDebtLedger({
    items: [
      { type: "debt_item", id: 1, customerName: "سالم", amount: "1,500", createdAt: moment },
      { type: "debt_item", id: 2, customerName: "سالم", amount: "١٥٠٠", date: String(moment - 1) },
      { type: "debt_item", id: 3, customerName: "سالم", amount: 7, timestamp: 1e300, date: moment - 2 },
    ],
    payments: [{ type: "payment", customerName: "سالم", amount: "١٢٫٥", timestamp: String(moment) }],
  });
  expect(items.map(({ amount, timestamp }) => [amount, timestamp - moment])).toEqual([
    [1500, 0],
    [1500, -1],
    [7, -2],
  ]);
  expect(payments).toMatchObject([{ amount: 12.5, timestamp: moment }]);
  // The debt is 1000 remaining plus the listed payment of 500, so 1500.
  const sale = { name: "سالم", remainingAmount: "1,000", payments: [{ amount: "٥٠٠" }] };
  expect(summaries(normalizeDebtLedger([sale]))).toEqual([["سالم", 1500, 500]]);
});

test("different debts that share an id all stay, in one file and from several", () => {
  // Three debts with id 1: two of one customer on different days, and one of another customer.
  const records = [
    { id: 1, name: "سالم", saleAmount: 100, date: "25/12/2023, 14:30", paidAmount: 10 },
    { id: 1, name: "سالم", saleAmount: 200, date: "26/12/2023, 14:30", paidAmount: 20 },
    { id: 1, name: "علي", saleAmount: 300 },
  ];
  const sum = [
    ["سالم", 300, 30],
    ["علي", 300, 0],
  ];
  const byName = (ledger: object) => summaries(ledger).sort(([a = ""], [b = ""]) => (a < b ? -1 : 1));
  // The second record is listed twice with the same id and contents, so both copies get the same
  // id and count once: 100 + 200 = 300.
  expect(byName(normalizeDebtLedger([...records, records[1]]))).toEqual(sum);

  // With one record per file, each file calls its debt 1 and no suffix tells them apart. Only the
  // merge can notice that the id already belongs to another debt. The reversed round then has to
  // find each of them again.
  const files = records.map((record) => () => normalizeDebtLedger([record]));
  const merged = [...files, ...files.toReversed()].reduce(
    (book, file) => mergeLedgers(book, file()),
    emptyBook,
  );
  expect(byName(merged)).toEqual(sum);
  // Merging the book into itself must recognise the ids that the earlier merges made.
  expect(byName(mergeLedgers(normalizeDebtLedger(merged), merged))).toEqual(sum);

  const [first, , others] = records;
  // Here id 2 is a debt of the second customer, in the other file a sale equal to the first. That
  // sale must neither replace the debt nor be taken for the sale with id 1, so the first customer
  // owes 100 + 100.
  const here = normalizeDebtLedger([first, { ...others, id: 2 }]);
  const likeSales = normalizeDebtLedger([first, { ...first, id: 2 }]);
  expect(byName(mergeLedgers(here, likeSales))).toEqual([
    ["سالم", 200, 20],
    ["علي", 300, 0],
  ]);

  // The same three records as ledger entries, which carry a type and `amount` instead of
  // `saleAmount`.
  const items = records.map(({ saleAmount: amount, ...record }) => ({
    ...record,
    type: "debt_item",
    amount,
  }));
  expect(normalizeDebtLedger({ items }).items).toHaveLength(3);
});

test("records that share an id are recognised in any order, also with new records between them", () => {
  // The first and third sale have the same amount, so only their dates tell them apart.
  const sale = (day: number, saleAmount: number, paidAmount = 0) => ({
    id: 1,
    name: "سالم",
    saleAmount,
    date: `${day}/12/2023, 14:30`,
    paidAmount,
  });
  const [first, second, third] = [sale(10, 100, 60), sale(11, 200), sale(12, 100)];
  // Suffixes follow the order within a file. In the second file the third sale comes first and
  // gets the plain id, while the first sale becomes `1|1`, which is the second sale's id in the
  // book. Matching by id alone would mix them up. All five files together still hold 100 + 200 +
  // 100 = 400.
  const files = [[first, second], [third, first, second], [second, third], [third], [first]];
  const book = files.reduce((merged, file) => mergeLedgers(merged, normalizeDebtLedger(file)), emptyBook);
  expect(summaries(book)).toEqual([["سالم", 400, 60]]);
});

test("a sale that only has the time of its last payment isn't duplicated after another payment", () => {
  // `updatedAt` moves from the 11th to the 12th with the payment. If it counted as the date of the
  // sale, the merge would see two debts of 100. The paid sum has the same id in both files, so 30
  // replaces 10.
  const afterPaying = (paidAmount: number, day: number) =>
    normalizeDebtLedger([
      { id: 1, name: "سالم", saleAmount: 100, paidAmount, updatedAt: `2023-12-${day}T10:00:00Z` },
    ]);
  expect(summaries(mergeLedgers(afterPaying(10, 11), afterPaying(30, 12)))).toEqual([["سالم", 100, 30]]);
});

test("a debt without a time keeps the time of its first merge", () => {
  // The clock moves on by five months between the merges, so a time taken from the second reading
  // would show in the comparison.
  jest.useFakeTimers({ now: new Date(2026, 0, 1) });
  const file = () => normalizeDebtLedger([{ id: 1, name: "سالم", saleAmount: 100, paidAmount: 5 }]);
  const once = mergeLedgers(emptyBook, file());
  jest.setSystemTime(new Date(2026, 5, 1));
  const twice = mergeLedgers(once, file());
  jest.useRealTimers();
  expect([twice.items, twice.payments]).toEqual([once.items, once.payments]);
});

test("merging an older file again adds nothing, and two equal sales stay two", () => {
  const sale = { name: "سالم", saleAmount: 300, date: "25/12/2023, 14:30", paidAmount: 100 };
  // Two equal sales without an id, the same sale with an id, and a payment of its own: 3 × 300 =
  // 900 owed, 3 × 100 + 50 = 350 paid.
  const file = () =>
    normalizeDebtLedger([sale, sale, { ...sale, id: "a" }, { type: "payment", name: "سالم", amount: 50 }]);
  const once = mergeLedgers({}, file());
  const twice = mergeLedgers(once, file());
  expect(aggregateLedgerCustomers(once)).toMatchObject([{ totalDebt: 900, totalPaid: 350 }]);
  expect(aggregateLedgerCustomers(twice)).toMatchObject([{ totalDebt: 900, totalPaid: 350 }]);

  // The paid sum isn't part of the contents that ids are made from, so this is still the first of
  // the equal sales. Its payment grows from 100 to 250, and the total from 350 to 500.
  const paidMeanwhile = normalizeDebtLedger([{ ...sale, paidAmount: 250 }]);
  expect(aggregateLedgerCustomers(mergeLedgers(twice, paidMeanwhile))).toMatchObject([{ totalPaid: 500 }]);
});
