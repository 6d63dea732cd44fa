/*
 * Checks how an entered text becomes one local number, the beginning of one or an empty string,
 * and how a contact's numbers are reduced to distinct local ones.
 */
import { readContactPhones, readEnteredPhone } from "./enteredPhone";

// In the case with 1000 and 77123, the joined digits 100077123 are nine long, so the length limit
// alone wouldn't reject them.
test.each([
  ["the last of several numbers", "من 771234567 إلى 733111222 مبلغ 500", "733111222"],
  ["the country code", "00967 771 234 567", "771234567"],
  ["a zero before the number", "0771234567", "771234567"],
  ["Arabic digits", "٧٧١٢٣٤٥٦٧", "771234567"],
  ["a beginning", "رقم ٧٧١٢", "7712"],
  ["an amount and a part of a number", "شحن 1000 ريال 77123", ""],
  ["ten digits", "7712345678", ""],
  ["a foreign number", "+971 50 123 4567", ""],
])("%s", (_case, entered, phone) => {
  expect(readEnteredPhone(entered)).toBe(phone);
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
