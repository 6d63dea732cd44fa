/*
 * Pins down the rules for what the user types and for what the server answers: amounts, phone
 * numbers, the success of a reply, and the texts that may be shown. Most cases are table rows that
 * pair an input with its expected result.
 */
import {
  formatQuickRechargeMoney,
  getQuickRechargeResponseMessage,
  isQuickRechargeDuplicateWarning,
  isQuickRechargeSuccess,
  normalizeDecimalInput,
  parsePositiveNumber,
  sanitizeQuickRechargeMessage,
  validateQuickRechargePhone,
} from "./quickRechargeRules";

// Each row has the typed text, the text that the field keeps, and its number. A second point is
// dropped, the ninth whole digit is cut off, and decimals are cut and not rounded: 0.999 becomes
// 0.99. "5." keeps its point, so that decimals can still follow.
test.each([
  ["12,5", "12.5", 12.5],
  ["12،5", "12.5", 12.5],
  ["١٢٫٥", "12.5", 12.5],
  ["1.2.3", "1.23", 1.23],
  ["123456789", "12345678", 12345678],
  ["0.999", "0.99", 0.99],
  [".5", ".5", 0.5],
  ["5.", "5.", 5],
  ["abc", "", 0],
])("the typed amount %s", (typed, shown, amount) => {
  expect(normalizeDecimalInput(typed)).toBe(shown);
  expect(parsePositiveNumber(typed)).toBe(amount);
});

// The rows follow the order of the checks: empty, length, prefix, then the service. The country
// code is removed before the length is checked, so 00967771234567 counts as 9 digits.
test.each([
  ["", "recharge", "أدخل رقم الهاتف أولًا."],
  ["77123", "recharge", "أدخل رقمًا صحيحًا مكونًا من 9 أرقام."],
  ["991234567", "recharge", "مقدمة الرقم لا تطابق إحدى الشبكات المدعومة."],
  ["00967771234567", "recharge", ""],
  ["771234567", "yemen4g", "خدمة حجم الباقة مخصصة لرقم يمن فورجي الذي يبدأ بـ10."],
  ["101234567", "yemen4g", ""],
] as const)("the number %p for %s", (typed, mode, message) => {
  expect(validateQuickRechargePhone(typed, mode)).toBe(message);
});

// A done code isn't enough: a pending or processing state overrules it, and so does a failed reply
// with HTTP status 400. Success wording can make up for an odd code, but not for code 88, whose
// text speaks of an earlier payment.
test.each([
  ["a done code", { RC: "1" }, true],
  ["a done code that is still pending", { RC: 1, status: "pending" }, false],
  ["a done code that is still being processed", { RC: 1, operationState: "processing" }, false],
  ["success alone", { success: true }, true],
  ["a done code in `code`", { code: 1 }, true],
  ["the code of an error", { success: false, httpStatus: 400, code: 1 }, false],
  ["success wording with an odd code", { RC: 5, RD: "تم التفعيل بنجاح" }, true],
  ["the same words with a negation", { success: false, RC: 5, RD: "لم يتم التسديد" }, false],
  [
    "a duplicate warning about an order that succeeded",
    { RC: 88, RD: "تم التسديد قبل قليل. أتريد أخرى؟" },
    false,
  ],
  ["nothing", null, false],
])("a reply is a success: %s", (_case, reply, success) => {
  expect(isQuickRechargeSuccess(reply)).toBe(success);
});

// RC is read before AC, so the 88 in AC has no effect once RC is 0. Without a code, the text
// decides, and its trailing space doesn't matter.
test("the first code decides whether a reply warns of a duplicate", () => {
  expect(isQuickRechargeDuplicateWarning({ RC: 0, AC: 88 })).toBe(false);
  expect(isQuickRechargeDuplicateWarning({ RD: "DUPLICATE_WARNING " })).toBe(true);
});

// Technical words count only as whole words, so "stacked" passes. The long text has 600 characters
// and is cut at 420, which is 140 repeats of three.
test.each([
  ["a technical word", "خطأ NULL في الخدمة", "بديل"],
  ["a bare code", "PRICE_CHANGED", "بديل"],
  ["nothing Arabic", "Too many requests", "بديل"],
  ["an address", "تعذر الاتصال https://api.example", "بديل"],
  ["a technical word inside a longer one", "stacked رصيد", "stacked رصيد"],
  ["a long text", "نص ".repeat(200), "نص ".repeat(140)],
])("a server text is shown unless it has %s", (_case, message, shown) => {
  expect(sanitizeQuickRechargeMessage(message, "بديل")).toBe(shown);
});

// A blank message is skipped in favour of RD. "E_42" is found but is a bare code, so the default
// replaces it.
test("a reply without a text for the user shows the default text", () => {
  expect(getQuickRechargeResponseMessage({ message: " ", RD: "الرصيد غير كاف" })).toBe("الرصيد غير كاف");
  expect(getQuickRechargeResponseMessage({ error: "E_42" })).toBe("تعذر تنفيذ العملية. حاول مرة أخرى.");
});

test("money has either no decimals or two", () => {
  expect([1500, 1500.5, "abc", null].map(formatQuickRechargeMoney)).toEqual(["1,500", "1,500.50", "0", "0"]);
});
