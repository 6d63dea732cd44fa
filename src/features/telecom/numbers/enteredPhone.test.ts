import { isNextNumber, readContactPhones, readEnteredPhone } from "./enteredPhone";
import { groupedPhone } from "./phoneDisplay";

test("a number typed digit by digit grows by one digit per key and stops when it is complete", () => {
  const steps: string[] = [];
  let held = "";
  for (const digit of "7712345678") {
    held = readEnteredPhone(groupedPhone(held) + digit, held);
    steps.push(held);
  }
  expect(steps.slice(0, 9)).toEqual([..."771234567"].map((_, index) => "771234567".slice(0, index + 1)));
  expect(steps[9]).toBe("771234567");
});

test.each([
  ["a digit typed inside", "7719 234 56", "77123456", "771923456"],
  ["a tenth digit typed inside", "771 9234 567", "771234567", "771234567"],
  ["a tenth digit after a leading zero", "077 123 4567", "077123456", "771234567"],
  ["a digit typed over another", "551 934 567", "551234567", "551934567"],
  ["the last of several pasted numbers", "من 771234567 إلى 733111222 مبلغ 500", "", "733111222"],
  ["a number pasted behind typed digits", "77771234567", "77", "771234567"],
  ["a number pasted behind a complete one", "771 234 567+967 733 111 222", "771234567", "733111222"],
  ["a number pasted into a complete one", "771 2733 111 22234 567", "771234567", "733111222"],
  ["a number pasted over a group of digits", "771 733 111 222 567", "771234567", "733111222"],
  ["a similar number pasted over the first group", "733888888 111 222", "733111222", "733888888"],
  ["an amount pasted into a complete number", "771 500234 567", "771234567", "771234567"],
  ["a number pasted over an unclear part of a complete one", "7712345678", "771999999", ""],
  ["a country code pasted over a group that begins like it", "773 967716328661 176", "773961176", ""],
  ["a group that begins with zeros", "771 001 234", "", "771001234"],
  ["the country code", "00967 771 234 567", "", "771234567"],
  ["Arabic digits", "٧٧١٢٣٤٥٦٧", "", "771234567"],
  ["ten bare digits", "7712345678", "", "771234567"],
  ["a pasted beginning", "رقم ٧٧١٢", "", "7712"],
  ["an amount before a number", "شحن 1000 ريال 771234567", "", "771234567"],
  ["an amount before a piece of a number", "شحن 1000 ريال 77123", "", ""],
  ["the same over a complete number", "1000 77123", "733111222", ""],
  ["an amount and a number over a complete number", "1000 ريال 771234567", "733111222", "771234567"],
  ["a zero before the country code", "0967771234567", "", "771234567"],
  ["a foreign number", "+971 50 123 4567", "", ""],
  ["a foreign number over a complete one", "+49 771 234567", "733111222", ""],
  ["a foreign number behind a complete one", "733 111 222+49 771 234567", "733111222", "733111222"],
  ["an amount that begins like a number", "شحن 105 771 234 567", "", "771234567"],
  ["a zero before the number", "0771 234 567", "", "771234567"],
  ["an uncommon grouping", "77123 4567", "", "771234567"],
  ["a number pasted before typed digits", "771234567733", "733", "771234567"],
])("%s", (_case, entered, held, expected) => {
  expect(readEnteredPhone(entered, held)).toBe(expected);
});

test("a number that differs in one digit is another customer's, a deleted digit is a correction", () => {
  expect(isNextNumber("771234568", "771234567")).toBe(true);
  expect(isNextNumber("77123456", "771234567")).toBe(false);
});

test("a contact's numbers count once however they are written, and foreign ones don't count", () => {
  const saved = [
    "+967 771 234 567",
    "771-234-567",
    "٧٣٣١١١٢٢٢",
    "+971 50 123 4567",
    "+17712345678",
    "01 234567",
  ];
  expect(readContactPhones(saved)).toEqual(["771234567", "733111222"]);
});
