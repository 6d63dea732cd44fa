import { rialsText, withUnit } from "./money";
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
