/*
 * Checks how rial amounts are rounded, grouped, joined to a unit and parsed.
 */
import { formatMoney, parseMoney, rialsText, roundMoney, withUnit } from "./money";
import { plain } from "./testing/plain";

test.each([
  [1250.456, 2, "1,250.46 ر.ي"],
  ["1,250.4567", 3, "1,250.457 ر.ي"],
  [999.5, 0, "1,000 ر.ي"],
  [undefined, 2, "0 ر.ي"],
])("%j rials with %i decimals at most are shown as %s", (amount, decimals, shown) => {
  expect(plain(rialsText(amount, decimals))).toBe(shown);
});

test("a figure, its sign and its unit stay together", () => {
  expect(withUnit("-30", "نقطة")).toBe("\u202b\u2066-30\u2069\u00a0نقطة\u202c");
});

test("amounts are read and written in every form", () => {
  // Parsing keeps only digits and points that stand before a digit: "-300" loses its sign, and
  // "1.2.3" stays whole, isn't a number and gives 0.
  expect(["1,250.50 ر.ي", "-300", "12٫5", "1.2.3", "", undefined].map(parseMoney)).toEqual([
    1250.5, 300, 12.5, 0, 0, 0,
  ]);
  expect([1.005, 2.675, "abc"].map(roundMoney)).toEqual([1.01, 2.68, 0]);
  expect([1234.567, 1250.5, "abc"].map(formatMoney)).toEqual(["1,234.57", "1,250.5", "0"]);
});
