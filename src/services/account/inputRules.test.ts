/*
 * Pins down the input rules of the account forms with tables of input and expected result, from
 * phone numbers through names and passwords to error texts. The phone cases also fix the stored
 * form: nine digits for a "ye" number, and 966 before the nine digits for a "sa" one.
 */
import {
  authPhoneField,
  isValidArabicFullName,
  isValidAuthPassword,
  isValidBusinessName,
  normalizeAuthPhone,
  normalizeBusinessName,
  normalizeLoginPhone,
  registrationPhoneError,
  sanitizeAuthError,
} from "./inputRules";

// Without a country the number decides; with one, both must agree. Country names may vary in case
// and spacing, but an unknown one such as "eg" is refused even with a good number. Arabic digits
// count, and the 2019 after the number must not join it.
it.each([
  ["00967 771 234 567", undefined, "771234567"],
  ["00967 771 234 567", "sa", ""],
  ["0512345678", "saudi", "966512345678"],
  ["0512345678", "ye", ""],
  ["966512345678", undefined, "966512345678"],
  ["966512345678", "ye", ""],
  ["771234567", "eg", ""],
  ["0771 234 567", undefined, "771234567"],
  ["0967771234567", "ye", "771234567"],
  ["رقمي ٧٧١٢٣ ٤٥٦٧ منذ 2019", "ye", "771234567"],
  ["+971 50 123 4567", undefined, ""],
  ["771234567", " YE ", "771234567"],
])("reads the number %s of %s as %s", (input, country, phone) => {
  expect(normalizeAuthPhone(input, country)).toBe(phone);
});

it("takes the country of a sign-in from the number", () => {
  expect(normalizeLoginPhone("٠٥١٢٣٤٥٦٧٨")).toBe("966512345678");
  expect(normalizeLoginPhone("+967 771234567")).toBe("771234567");
});

// The field starts on "sa" in each row, yet 711234567 moves it to "ye". 00967771 is too short to
// be read and stays as typed.
it.each([
  ["+966 512 345 678", "sa", "512345678"],
  ["00967771", "sa", "00967771"],
  ["0512345678", "sa", "512345678"],
  ["711234567", "ye", "711234567"],
  ["912345678", "sa", "912345678"],
] as const)("shows %s in the phone field as %s %s", (input, country, phone) => {
  expect(authPhoneField(input, "sa")).toEqual({ country, phone });
});

it("refuses numbers that no operator gives out", () => {
  expect(registrationPhoneError("741234567", "ye")).toContain("يمني");
  expect(registrationPhoneError("966521234567", "sa")).toContain("سعودي");
  expect(registrationPhoneError("501234567", "sa")).toBe("");
});

// Vowel signs and stretched letters don't spoil a name, and a vowel sign doesn't make a single
// letter long enough.
it.each([
  ["محمد علي أحمد سالم", true],
  ["مُحَمَّد عــلي أحمد سالم", true],
  ["محمد علي سالم", false],
  ["ا ب ت ث ج ح خ د ذ", false],
  ["محمد علي Ahmed سالم", false],
  ["محمد عَ أحمد سالم", false],
])("takes %s as a full name: %s", (name, valid) => {
  expect(isValidArabicFullName(name)).toBe(valid);
});

// The first two have 7 and 129 characters. The others have 8 and show that a letter and a digit
// are both needed: the stretching sign is no letter, while Arabic letters and digits count.
it.each([
  ["abc1234", false],
  [`a1${"x".repeat(127)}`, false],
  ["abcdefgh", false],
  ["12345678", false],
  ["ـ1234567", false],
  ["......م٥", true],
])("takes %s as a password: %s", (password, valid) => {
  expect(isValidAuthPassword(password)).toBe(valid);
});

it("keeps display names on one line", () => {
  expect(normalizeBusinessName(" متجر\u0000\n النور ")).toBe("متجر النور");
  expect(["م", "?!…", "متجر", "A1"].map(isValidBusinessName)).toEqual([false, false, true, true]);
});

// "x" is the fallback that replaces technical messages, including one that names the server's
// host. A readable message is kept, with its runs of spaces reduced to one. The table needs
// EXPO_PUBLIC_WORKER_URL to be set, or new URL throws before the cases run.
it.each([
  ["TypeError: Network Request Failed", "x"],
  ["استجابة غير صالحة من السيرفر.", "x"],
  [`GET ${new URL(process.env.EXPO_PUBLIC_WORKER_URL!).hostname}`, "x"],
  ["", "x"],
  ["database or disk is full", "x"],
  ["كلمة المرور  غير   صحيحة", "كلمة المرور غير صحيحة"],
])("shows %s as %s", (message, shown) => {
  expect(sanitizeAuthError(message, "x")).toBe(shown);
});
