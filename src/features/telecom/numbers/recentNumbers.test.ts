/*
 * Follows operations from the log to what the agent sees: a list of recent numbers with their
 * packages, suggestions while digits are typed, the last operation of given numbers, and packages
 * priced from today's catalogue. The logs are built by hand with small timestamps, as mostly their
 * order matters. Tests that show a date use a real moment instead.
 */
import { plain } from "../../../lib/testing/plain";
import { buildPackageCatalogIndex, hydrateRecentPackageFromCatalog } from "./packageCatalogIndex";
import { isPackageHistoryTransaction } from "./packageHistory";
import { buildRecentNumbers, findLastOperations, suggestNumbers } from "./recentNumbers";
import {
  formatPackageSuggestionMeta,
  formatRecentOperationSubtitle,
  formatRecentOperationTitle,
} from "./suggestionTexts";

/**
 * This is 17:00 in UTC, so the expected date, 09/03/2025, is the same there and at +03:00.
 */
const evening = Date.parse("2025-03-09T20:00+03:00");
/**
 * Has an offer id and a label without the word for balance, so it counts as a sold package.
 */
const sale = (phone: string, offerId: string, timestamp: number) => ({
  phone,
  offerId,
  timestamp,
  title: `باقة ${offerId}`,
  pkgName: `باقة ${offerId}`,
  operationLabel: "تفعيل باقة",
  amount: 500,
});

test("a number shows its latest operation, whatever the order of the log", () => {
  const operations = [
    { ...sale("771234567", "A1", 100), customer_name: "أحمد" },
    { ...sale("+967 771 234 567", "A2", 300), customer_name: "أحمد علي" },
    { ...sale("771234567", "A1", 200) },
    sale("99123", "A1", 400),
    { phone: "733111222", amount: 1000, timestamp: 250 },
  ];
  // Of the five operations, 99123 is the latest but isn't a complete number, so it is left out.
  // The two spellings of 771234567 become one entry.
  const [latest, earlier, ...others] = buildRecentNumbers(operations);
  expect(latest).toMatchObject({
    phone: "771234567",
    name: "أحمد علي",
    serviceName: "باقة A2",
    timestamp: 300,
  });
  // A1 was sold at 100 and at 200. It is listed once, with the later time, and behind A2 from 300.
  expect(latest?.packages.map(({ offerId, timestamp }) => [offerId, timestamp])).toEqual([
    ["A2", 300],
    ["A1", 200],
  ]);
  // This operation has no offer id, so the number is listed without a package.
  expect(earlier).toMatchObject({ phone: "733111222", packages: [] });
  expect(others).toEqual([]);
});

test("the list keeps 300 numbers and 10 packages each", () => {
  const numbers = Array.from({ length: 301 }, (_, i) => sale(String(771000000 + i), "A1", 1000 + i));
  const packages = Array.from({ length: 11 }, (_, i) => sale("733111222", `B${i}`, 5000 + i));
  const recent = buildRecentNumbers([...numbers, ...packages]);
  // There are 302 different numbers, so the two oldest are dropped, 771000000 among them.
  expect(recent).toHaveLength(300);
  expect(recent.some(({ phone }) => phone === "771000000")).toBe(false);
  // The packages have the latest timestamps, which puts their number first. B0 is the oldest of
  // eleven and is the one dropped.
  expect(recent[0]?.packages.map(({ offerId }) => offerId)).not.toContain("B0");
});

// In the third case only operation_kind says recharge, so reading operationKind alone would count
// it as a package. The fourth is recognised as balance by a word inside its type.
test.each([
  [{ operationLabel: "تفعيل باقة" }, true],
  [{ operationLabel: "شحن / سداد رصيد" }, false],
  [{ operationKind: "telecom", operation_kind: "recharge", operationLabel: "سداد" }, false],
  [{ type: "خصم من الرصيد" }, false],
  [{ type: "بدون خصم" }, true],
  [{ type: "بدون خصم", offerId: "undefined" }, false],
  [{ type: "بدون خصم", offerId: "" }, false],
])("an operation with %j counts as a sold package: %j", (fields, expected) => {
  // The case's fields come last, so that they can replace the valid offer id.
  expect(isPackageHistoryTransaction({ offerId: "A1", ...fields })).toBe(expected);
});

test("suggestions follow the digits typed", () => {
  const recent = buildRecentNumbers(Array.from({ length: 10 }, (_, i) => sale(`77100000${i}`, "A1", i)));
  expect(suggestNumbers("77", recent, true)).toEqual([]);
  // All ten numbers match, but at most eight are suggested.
  expect(suggestNumbers("771", recent, true)).toHaveLength(8);
  expect(suggestNumbers("771", recent, false)).toEqual([]);
  // With false, the beginning 771 suggests nothing, yet a complete number is still found.
  expect(suggestNumbers("771000003", recent, false).map(({ phone }) => phone)).toEqual(["771000003"]);
  expect(suggestNumbers("771999999", recent, true)).toEqual([]);
});

test("a later operation in the log takes precedence over the recent list", () => {
  const recent = buildRecentNumbers([sale("771234567", "A1", 100)]);
  const operations = [sale("771234567", "A2", 200), sale("733111222", "A3", 50)];
  const found = findLastOperations(
    ["+967771234567", "771234567", "733111222", "700000000"],
    recent,
    operations,
  );
  // The first two inputs are one number and give one result. Its sale at 200 in the log beats the
  // one at 100 in the recent list, and a number without any operation keeps its place.
  expect(found.map(({ phone, lastTx }) => [phone, lastTx?.serviceName])).toEqual([
    ["771234567", "باقة A2"],
    ["733111222", "باقة A3"],
    ["700000000", undefined],
  ]);
});

test("an earlier package takes its name and price from today's catalogue", () => {
  // The second package has no code and the other group is null. Neither may keep the first package
  // from being indexed.
  const index = buildPackageCatalogIndex({
    packages: {
      "77": {
        daily: [{ offer_id: "a1", name: "باقة اليوم", price: "1,020.5" }, { name: "بلا رمز" }],
        other: null,
      },
    },
  });
  // The second sale is 1 ms older, which fixes the order in which the packages are taken apart
  // below.
  const [entry] = buildRecentNumbers([
    sale("771234567", "A1", evening),
    sale("771234567", "GONE", evening - 1),
  ]);
  const [known, gone] = entry!.packages.map((item) => hydrateRecentPackageFromCatalog(item, index)!);
  // The catalogue writes a1 and the sale A1, so this match also shows that case doesn't matter.
  expect(known).toMatchObject({ name: "باقة اليوم", price: 1020.5, catalogMatched: true });
  expect(plain(formatPackageSuggestionMeta(known!))).toBe("1,020.5 ر.ي • 09/03/2025");
  // A package that is gone keeps the name from its sale, and its price of 0 is shown as words
  // instead of a number.
  expect(gone).toMatchObject({ name: "باقة GONE", price: 0, catalogMatched: false });
  expect(formatPackageSuggestionMeta(gone!)).toBe("سعر الكتالوج • 09/03/2025");
});

test("a recent operation is described by the fields that it has", () => {
  const operation = { serviceName: " ", name: "أحمد", amount: 1500, network: "ym", timestamp: evening };
  // The service name is only a space, so it counts as missing and the next name is used.
  expect(formatRecentOperationTitle(operation)).toBe("أحمد");
  expect(formatRecentOperationSubtitle(operation)).toBe("1,500 ريال • يمن موبايل • 09/03/2025");
  expect(formatRecentOperationTitle({})).toBe("عملية سابقة");
  // Zero counts as missing for both fields, so neither an amount of 0 nor a date in 1970 appears.
  expect(formatRecentOperationSubtitle({ amount: 0, timestamp: 0 })).toBe("لا توجد تفاصيل إضافية");
});
