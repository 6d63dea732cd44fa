/*
 * Checks the pure calculations behind the wallet's screens: written numbers, typed amounts, the
 * fees of a send and the bottom padding.
 */
import { sendFees } from "../operations/operationFees";
import { cryptoBottomPadding } from "./bottomPadding";
import { walletFieldText, walletNumber } from "./figures";

test.each([
  ["12.50000001", 6, "12.5"],
  [1234.5, 6, "1,234.5"],
  [1500.123456789, 6, "1,500.123457"],
  [1.23456, 4, "1.2346"],
  [undefined, 6, "0"],
  ["", 2, "0"],
  ["قيد الحساب", 2, "قيد الحساب"],
])("%j with at most %d decimals is shown as %s", (value, decimals, shown) => {
  expect(walletNumber(value, decimals)).toBe(shown);
});

test.each([
  ["١٢٫٥", "12.5"],
  ["12,5", "12,5"],
  ["1,250.5", "1250.5"],
  ["12..", "12."],
  ["1.250.50", ""],
])("the amount field turns %s into %j", (entered, kept) => {
  expect(walletFieldText(entered)).toBe(kept);
});

// In the first case no network fee is named, so it is 11.2 - 10 - 0.2 = 1 and the total 1.2. The
// second would be -5 and becomes 0. In the third a named fee of 0 counts, although the amounts
// differ by 2.
test.each([
  [{ requested_usd: 10, debited_usd: "11.2", fee_usd: 0.2 }, 1, 1.2],
  [{ requested_usd: 10, debited_usd: 5 }, 0, 0],
  [{ requested_usd: 10, debited_usd: 12, network_fee_usd: 0, total_fee_usd: "0.5" }, 0, 0.5],
])("the fees of %j", (operation, network, total) => {
  const fees = sendFees(operation);
  // Subtracting decimals leaves tiny rounding errors, so equality would be too strict.
  expect(fees.network).toBeCloseTo(network);
  expect(fees.total).toBeCloseTo(total);
});

test("the last line of a page is above the phone's navigation bar", () => {
  expect([undefined, -5, 50, 51].map((inset) => cryptoBottomPadding(inset))).toEqual([84, 84, 84, 85]);
});
