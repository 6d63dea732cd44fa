/*
 * Checks the path of an amount from the keyboard to a number and to the server's text. The field's
 * own output is fed back with each key, so typing and pasting must end in the same text.
 */
import { amountFieldText, plainAmount, readAmount } from "./typedAmount";

const LIMITS = { wholeDigits: 8, decimals: 2 };

/**
 * Each key is added to the text already held: "1,50" must keep its comma, so that the next 0 can
 * turn it into "1500".
 */
const typeKeys = (keys: string, limits = LIMITS) =>
  [...keys].reduce((held, key) => amountFieldText(held + key, limits), "");

test.each([
  ["1,500", "1500", 1500],
  ["1,500,000", "1500000", 1500000],
  ["١٬٥٠٠٫٢٥", "1500.25", 1500.25],
  ["۱۲٫۵", "12.5", 12.5],
  ["12,5", "12,5", 12.5],
  ["12،50", "12,50", 12.5],
  ["1,500.75", "1500.75", 1500.75],
  ["0,500", "0.50", 0.5],
  [",5", ".5", 0.5],
  ["5.", "5.", 5],
  ["0.999", "0.99", 0.99],
  ["1.2.3", "1.23", 1.23],
  ["123456789", "12345678", 12345678],
  ["\u200f1\u200e500\u2069", "1500", 1500],
])("%s typed key by key or pasted is shown as %s and read as %d", (entered, shown, amount) => {
  expect(typeKeys(entered)).toBe(shown);
  expect(amountFieldText(entered, LIMITS)).toBe(shown);
  expect(readAmount(shown)).toBe(amount);
});

test.each([
  ["1.500", "1500"],
  ["١.٥٠٠", "1500"],
  ["150.000", "150000"],
  ["1.50", "1.50"],
  ["0.500", "0."],
  ["1500.000", "1500."],
])("a field without decimals shows %s as %s", (entered, shown) => {
  // "0.500" becomes "0.", as a group of thousands can't begin with 0: the point ends the whole
  // part and no decimals are allowed.
  const limits = { wholeDigits: 6, decimals: 0 };
  expect(typeKeys(entered, limits)).toBe(shown);
  expect(amountFieldText(entered, limits)).toBe(shown);
});

test.each([
  ["المبلغ،1,500 ر.ي.", "1500"],
  ["1,2345", "1.23"],
  ["1.000.000 ريال", "1000000"],
  ["500 ريال للرقم 771234567", ""],
  ["ألف", ""],
])("a field shows the pasted text %j as %j", (pasted, shown) => {
  expect(amountFieldText(pasted, LIMITS)).toBe(shown);
});

test("a text that isn't an amount is read as 0 and reaches the server as it was typed", () => {
  // "-100" does parse as a number, but is raised to 0.
  expect(["", ".", "-100", "12a", null].map(readAmount)).toEqual([0, 0, 0, 0, 0]);
  expect([" 1,000 ", "12,50", "0100", "-100", "100."].map(plainAmount)).toEqual([
    ..."1000 12.50 0100 -100 100.".split(" "),
  ]);
});
