/*
 * Tests the debts book through its public functions, from adding debts and payments to backup,
 * merging and reading in steps. Most cases build a book with `book`, change it, and compare the
 * name and balance pairs that `summaries` takes from the aggregated customers. Stored books are
 * written as plain objects, so that they go through the reading rules instead of counting as
 * normalized already.
 */
import { buildDebtBackupPayload, parseDebtBackupPayloadStrict } from "./backup";
import {
  addDebtItemToLedger,
  addPaymentToLedger,
  archiveCustomerProfile,
  deleteCustomerDebtsKeepProfile,
  restoreCustomerProfile,
} from "./changes";
import { formatPhone, getCustomerKey } from "./customers";
import { readInSteps, type DebtInput } from "./entries";
import { normalizeDebtLedger } from "./ledger";
import { mergeLedgers } from "./merge";
import { aggregateLedgerCustomers } from "./summaries";

/**
 * Adds the debts one after another, as separate sales would be, so a later debt can replace an
 * earlier one or change the shown name.
 */
const book = (...debts: DebtInput[]) => debts.reduce(addDebtItemToLedger, normalizeDebtLedger({}));
/**
 * Keeps the order of the aggregated customers, so a comparison checks the sorting too.
 */
const summaries = (value: object) =>
  aggregateLedgerCustomers(value).map(({ name, balance }) => [name, balance]);

// The first two names share a key despite the hamza, the stretched letter, the double space and
// the Arabic digit. Their phones lose the country code, written as 00967 or +967.
test("different spellings of a name are one customer with all the phone numbers", () => {
  const ledger = book(
    { customerName: "أحمد  علي ١", amount: 100.005, phone: "٠٠٩٦٧٧٧١٢٣٤٥٦٧" },
    { customerName: "احمـد على 1", amount: 50, phone: "+967 733111222" },
    { customerName: "ALI", amount: 5 },
    { customerName: "ali", amount: 5 },
  );
  expect(ledger.customers).toMatchObject([
    { customerKey: getCustomerKey("أحمد علي 1"), phones: ["771234567", "733111222"] },
    { customerKey: "ali", phones: [] },
  ]);
  // 100.005 is rounded to 100.01, and 50 more gives 150.01; the two spellings of "ali" give 5 + 5
  // = 10. These debts have no time of their own, so the balances are sorted instead of relying on
  // the order of activity.
  expect(
    aggregateLedgerCustomers(ledger)
      .map(({ balance }) => balance)
      .sort(),
  ).toEqual([10, 150.01]);
  expect([formatPhone("771234567"), formatPhone(" 12345 "), formatPhone("")]).toEqual([
    "771 234 567",
    "12345",
    "---",
  ]);
});

test("customers who owe something come first, then the latest activity", () => {
  let ledger = book(
    { customerName: "سالم", amount: 70, timestamp: 3000 },
    { customerName: "علي", amount: 5, timestamp: 1000 },
    { customerName: "صالح", amount: 8, timestamp: 2000 },
  );
  // This is the latest activity of all, but 70 - 70 leaves 0, so the customer still comes last.
  // The other two follow their times, 2000 before 1000.
  ledger = addPaymentToLedger(ledger, { customerName: "سالم", amount: 70, timestamp: 9000 });
  expect(summaries(ledger)).toEqual([
    ["صالح", 8],
    ["علي", 5],
    ["سالم", 0],
  ]);
});

// Both debts get the id `debt-item-5000000001`, so the second takes the place of the first and the
// balance is 60, not 160.
test("a sale recorded again replaces its debt", () => {
  const sale = { customerName: "سالم", sourceId: "5000000001" };
  expect(summaries(book({ ...sale, amount: 100 }, { ...sale, amount: 60 }))).toEqual([["سالم", 60]]);
});

// The first debt lacks an amount as well, which shows that the name is checked first. 0.004 is
// above 0 but rounds to 0, so it is refused.
test.each([
  ["a debt without a name", { customerName: " ـ ", amount: 0 }, undefined, "يرجى إدخال اسم العميل."],
  ["a debt of nothing", { customerName: "سالم", amount: 0.004 }, undefined, "مبلغ الدين غير صحيح."],
  ["a payment of nothing", undefined, { customerName: "سالم", amount: -1 }, "مبلغ التسديد غير صحيح."],
  [
    "a payment above what is owed",
    undefined,
    { customerName: "سالم", amount: 100.01 },
    "مبلغ التسديد أكبر من المبلغ المستحق.",
  ],
])("%s is refused", (_, debt, payment, refusal) => {
  const ledger = book({ customerName: "سالم", amount: 100 });
  // The call is wrapped in a function so that `toThrow` can catch the error. A row without a debt
  // tries its payment.
  const change = () => (debt ? addDebtItemToLedger(ledger, debt) : addPaymentToLedger(ledger, payment ?? {}));
  expect(change).toThrow(refusal);
});

test("a name is kept as it was typed last, and compared by its unified spelling", () => {
  let ledger = book({ customerName: " فاطمة  مصطفى ", amount: 100 });
  // A payment only names its customer and brings no new profile, so its spelling doesn't replace
  // the one typed with the debt.
  ledger = addPaymentToLedger(ledger, { customerName: "فاطمه مصطفي", amount: 40 });
  expect(summaries(ledger)).toEqual([["فاطمة مصطفى", 60]]);
  // The copy made through JSON is a new object that isn't known as normalized, so the book is
  // really read again.
  expect(summaries(JSON.parse(JSON.stringify(ledger)))).toEqual([["فاطمة مصطفى", 60]]);

  // Without a customers list, the profile comes from the debt, in its older spelling. The sale
  // then brings the later spelling, and the balance is 5 + 1 = 6.
  const storedEarlier = { items: [{ type: "debt_item", id: "1", customerName: "فاطمه مصطفي", amount: 5 }] };
  const sale = { customerName: "فاطمة مصطفى", amount: 1 };
  expect(summaries(addDebtItemToLedger(storedEarlier, sale))).toEqual([["فاطمة مصطفى", 6]]);
});

test("names that differ only in invisible marks are one customer, also in a stored book", () => {
  const twin = "\u202Eسالم\u200B علي\u200F";
  const debts = [
    { customerName: "سالم علي", amount: 100 },
    { customerName: twin, amount: 20, serviceName: "\u202Dباقة\u200E", note: "\u202Eباقة" },
  ];
  expect(summaries(book(...debts))).toEqual([["سالم علي", 120]]);

  // The stored keys still contain the marks. Reading ignores them and makes each key from the
  // cleaned name, so both profiles, both debts and the payment meet under one customer: 100 + 20 -
  // 5 = 115. One of the profiles is active, so the merged one is too.
  const stored = {
    // Each was a customer of its own.
    customers: [
      { name: "سالم علي", customerKey: "سالم علي", status: "archived" },
      { name: twin, customerKey: twin },
    ],
    items: debts.map((debt, id) => ({ ...debt, id, type: "debt_item", customerKey: debt.customerName })),
    payments: [{ id: 3, type: "payment", customerName: twin, customerKey: twin, amount: 5 }],
  };
  // A debt of an archived customer isn't in the totals.
  expect(aggregateLedgerCustomers(stored)).toMatchObject([
    { name: "سالم علي", balance: 115, status: "active" },
  ]);
  // Covers every text in the book, including the service name and the note, not just the names.
  expect(JSON.stringify(normalizeDebtLedger(stored))).not.toMatch(/\p{Cf}/u);
});

test("debts under a name of nothing but invisible marks, which earlier versions accepted, stay in the book", () => {
  const entry = { type: "debt_item", customerName: "\u200F", amount: 5 };
  // The two names hold different marks, but both are replaced by the same placeholder name, so the
  // debts add up to 5 + 3 = 8.
  const stored = { items: [entry, { ...entry, customerName: "\u200C", amount: 3 }] };
  expect(summaries(normalizeDebtLedger(stored))).toEqual([["عميل بلا اسم", 8]]);
});

test("a new debt makes an archived customer active again; deleted debts leave the name and the numbers", () => {
  const key = getCustomerKey("سالم");
  let ledger = archiveCustomerProfile(book({ customerName: "سالم", amount: 100, phone: "771234567" }), key);
  expect(aggregateLedgerCustomers(ledger)).toMatchObject([{ status: "archived", balance: 100 }]);
  // The restored book is only looked at and not kept, so `ledger` is still archived when the next
  // debt is added.
  expect(aggregateLedgerCustomers(restoreCustomerProfile(ledger, key))).toMatchObject([{ status: "active" }]);
  ledger = addDebtItemToLedger(ledger, { customerName: "سالم", amount: 50 });
  expect(aggregateLedgerCustomers(ledger)).toMatchObject([{ status: "active", balance: 150 }]);
  ledger = addPaymentToLedger(ledger, { customerName: "سالم", amount: 30 });
  ledger = deleteCustomerDebtsKeepProfile(ledger, key);
  expect(aggregateLedgerCustomers(ledger)).toMatchObject([
    { name: "سالم", phones: ["771234567"], balance: 0, debtItems: [] },
  ]);
  // The earlier payment of 30 must be gone along with the debts, or it would count against this
  // new debt of 5.
  expect(summaries(addDebtItemToLedger(ledger, { customerName: "سالم", amount: 5 }))).toEqual([["سالم", 5]]);
});

describe("a backup", () => {
  const ledger = archiveCustomerProfile(
    addPaymentToLedger(
      book(
        { customerName: "سالم", amount: 100, phone: "771234567", sourceId: "1" },
        { customerName: "علي", amount: 20, sourceId: "2" },
      ),
      { customerName: "سالم", amount: 40 },
    ),
    "علي",
  );
  // The spread makes a new object with an owner, which the backup must leave out.
  const document = buildDebtBackupPayload(
    { ...ledger, ownerKey: "account:1" },
    { backupKind: "manual_export" },
  );

  test("restores the same book, and changes nothing when it is merged twice", () => {
    const read = parseDebtBackupPayloadStrict(JSON.stringify(document, null, 2));
    const { customers, items, payments } = ledger;
    // The backup omits the profile ids and the `name` of each entry. Reading makes them again from
    // the customer's name, so the lists must match in full.
    expect(read).toMatchObject({ customers, items, payments });
    expect(mergeLedgers(mergeLedgers(ledger, read), read)).toMatchObject({ customers, items, payments });
  });

  test("contains its type, but not its owner", () => {
    expect(JSON.stringify(document)).not.toContain("account:1");
    // JSON keeps the order of the keys, so the type stands near the top of the written file.
    expect(Object.keys(document).slice(0, 5)).toEqual(["app", "type", "schemaVersion", "exportedAt", "meta"]);
    expect(document.meta).toEqual({ source: "local-device", backupKind: "manual_export" });
  });

  // Text that gives no object is an invalid file, while an object without customers is an empty
  // one. In the last case the older `debts` list is ignored, because a backup is read only from
  // its customers, items and payments.
  test.each([
    ["no JSON", "ملف النسخة الاحتياطية غير صالح."],
    ["42", "ملف النسخة الاحتياطية غير صالح."],
    ["{}", "لا توجد بيانات ديون صالحة داخل الملف."],
    [
      '{"type":"debt_ledger_backup","debts":[{"name":"سالم","isDebt":true,"amount":5}]}',
      "لا توجد بيانات ديون صالحة داخل الملف.",
    ],
  ])("is refused when its text is %s", (content, refusal) => {
    expect(() => parseDebtBackupPayloadStrict(content)).toThrow(refusal);
  });
});

test.each([
  ["customers", "customer_profile"],
  ["items", "debt_item"],
  ["payments", "payment"],
])("a large list of %s is never read without a pause", async (list, type) => {
  // Holds the ids of the entries whose name was read since the last pause. An entry counts once,
  // however often its name is read.
  const readSincePause = new Set<number>();
  const mostAtOnce: number[] = [];
  const pause = async () => {
    mostAtOnce.push(readSincePause.size);
    readSincePause.clear();
  };
  // 1050 makes ten full steps of 100 and a rest of 50, which `readInSteps` leaves to the next
  // read.
  const entries = Array.from({ length: 1050 }, (_, id) => ({
    type,
    id,
    amount: 1,
    get name() {
      readSincePause.add(id);
      return `عميل ${id}`;
    },
  }));
  const stored = { [list]: entries };
  await readInSteps(stored, pause);
  // Only the rest of 50 may be read here. If the earlier results weren't cached, this would read
  // all 1050 at once and break the limit below.
  expect(normalizeDebtLedger(stored).customers).toHaveLength(1050);
  // Records what the normalizing read, as no pause follows it otherwise.
  await pause();
  expect(Math.max(...mostAtOnce)).toBeLessThanOrEqual(100);
});
