import { mergeLedgers } from "./changes";
import { normalizeDebtLedger } from "./ledger";
import { aggregateLedgerCustomers } from "./summaries";

const amounts = (entries: { amount: number }[]) => entries.map(({ amount }) => amount);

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
  const ledger = normalizeDebtLedger([{ name: "سالم", ...record }]);
  expect(amounts(ledger.items)).toEqual(debts);
  expect(amounts(ledger.payments)).toEqual(paid);
  expect(aggregateLedgerCustomers(ledger)[0]?.balance).toBe(balance);
});

test("what is known about an older sale is kept", () => {
  const record = {
    id: 17,
    customerName: "سالم",
    number: "00967771234567",
    pkgName: "باقة الشهر",
    debtAmount: 500,
    date: "25/12/2023, 14:30",
    payments: [{ amount: 50, paidAt: "26/12/2023, 10:00", note: "نقدًا" }],
  };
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
  expect(payments).toMatchObject([{ note: "نقدًا", timestamp: new Date(2023, 11, 26, 10).getTime() }]);
  expect(customers).toMatchObject([{ name: "سالم", phones: ["771234567"] }]);
});

test("merging an older file again adds nothing, and two like sales stay two", () => {
  const sale = { name: "سالم", saleAmount: 300, date: "25/12/2023, 14:30", paidAmount: 100 };
  const file = () =>
    normalizeDebtLedger([sale, sale, { ...sale, id: "a" }, { type: "payment", name: "سالم", amount: 50 }]);
  const once = mergeLedgers({}, file());
  const twice = mergeLedgers(once, file());
  expect(aggregateLedgerCustomers(once)).toMatchObject([{ totalDebt: 900, totalPaid: 350 }]);
  expect(aggregateLedgerCustomers(twice)).toMatchObject([{ totalDebt: 900, totalPaid: 350 }]);

  const paidMeanwhile = normalizeDebtLedger([{ ...sale, paidAmount: 250 }]);
  expect(aggregateLedgerCustomers(mergeLedgers(twice, paidMeanwhile))).toMatchObject([{ totalPaid: 500 }]);
});
