/*
 * Checks how the typed account number and amount become a request, which message a bad entry gets,
 * and what is kept of a pasted text.
 */
import { recipientFieldText, transferInput } from "./transferInput";

const NO_RECIPIENT = "أدخل رقم حساب المستلم الصحيح.";
const NO_AMOUNT = "أدخل مبلغًا صحيحًا بحد أقصى ثلاث خانات عشرية.";
const TOO_LITTLE = "أقل مبلغ للتحويل هو 100 ريال.";

it.each([
  [" ٠٠١٢٣ ", "۲۵۰٫۵", { recipientId: 123, amount: "250.5" }],
  ["7", "1,000", { recipientId: 7, amount: "1000" }],
  ["123456789012345", "0100", { recipientId: 123456789012345, amount: "0100" }],
])("reads %p and %p", (recipient, amount, request) => {
  expect(transferInput(recipient, amount)).toEqual(request);
});

// The recipient is checked first: "12a" with an empty amount gives the recipient's message.
it.each([
  ["0", "100", NO_RECIPIENT],
  ["1234567890123456", "100", NO_RECIPIENT],
  ["12a", "", NO_RECIPIENT],
  ["7", "100.0001", NO_AMOUNT],
  ["7", "1,00,0", NO_AMOUNT],
  ["7", "100.", NO_AMOUNT],
  ["7", "-100", NO_AMOUNT],
  ["7", "99.999", TOO_LITTLE],
])("refuses %p and %p", (recipient, amount, message) => {
  expect(() => transferInput(recipient, amount)).toThrow(message);
});

it("takes one account number from a pasted text", () => {
  // Two numbers are ambiguous and give an empty field. Sixteen digits are cut to 15, the longest
  // number accepted above.
  const pasted = ["حسابي رقم ١٠٠٥", "حساب 1005 مبلغ 500", "1234567890123456"];
  expect(pasted.map(recipientFieldText)).toEqual(["1005", "", "123456789012345"]);
});
