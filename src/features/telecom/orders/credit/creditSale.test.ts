/*
 * Checks the pure helpers behind the credit sale form: how a typed debt follows a changed price,
 * and what the debts book yields for a phone or a name. The second test builds its customers with
 * the real ledger aggregation, so the name keys compared are those the app uses.
 */
import { aggregateLedgerCustomers, type DebtorSummary } from "../../../debts/model/summaries";
import { customerOfPhone, debtAtNewPrice, previousBalance, suggestCustomerNames } from "./creditSale";

// Both sides are rounded before comparing, so 349.97 still counts as the old price 349.965. An
// empty debt reads as 0 and takes the new price, while 350 differs and stays.
test.each([
  ["349.965", "359.965"],
  ["349.97", "359.965"],
  ["", "359.965"],
  ["350", "350"],
])("a debt of %j becomes %j when the price of 349.965 rises by ten", (debt, followed) => {
  expect(debtAtNewPrice(debt, 349.965, 359.965)).toBe(followed);
});

test("the debts book suggests the customer's name", () => {
  const debt = (timestamp: number, customerName: string, phone: string, amount: number) => ({
    type: "debt_item",
    timestamp,
    customerName,
    phone,
    amount,
  });
  const items = [
    debt(3, "سالم", "771234567", 100),
    debt(2, "سالم علي", "733111222", 50.5),
    debt(1, "علي", "", 20),
    debt(4, "سالم أحمد علي", "", 20),
  ];
  const customers: DebtorSummary[] = aggregateLedgerCustomers({ items });
  expect(customerOfPhone(customers, "733111222")).toBe("سالم علي");
  expect(customerOfPhone(customers, "700000000")).toBe("");
  // The name equal to the trimmed input is left out.
  expect(suggestCustomerNames(customers, " سالم ")).toEqual(["سالم أحمد علي", "سالم علي"]);
  expect(suggestCustomerNames(customers, "على")).toEqual(["سالم أحمد علي", "سالم علي", "علي"]);
  // Names containing the typed text unbroken come before those that merely have both words.
  expect(suggestCustomerNames(customers, "سالم على")).toEqual(["سالم علي", "سالم أحمد علي"]);
  expect(suggestCustomerNames(customers, " ")).toEqual([]);
  expect(previousBalance(customers, "سالم  على")).toBe(50.5);
  expect(previousBalance(customers, "")).toBe(0);
});
