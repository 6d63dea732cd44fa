/*
 * Checks both directions: spellings that must be caught, and similar names that must not be.
 */
import { asksForPassword } from "./asksForPassword";

test.each([
  [
    "pass",
    "PWD",
    "userPass",
    "login_pwd",
    "pass1",
    "accountpassword",
    "Pass word",
    "PIN code",
    "emailpass",
    "pswd",
  ],
  ["الباسورد", "باسوورد", "باس وورد", "الباس", "باسورد الحساب"],
  ["كلمة المرور", "كلمه السر", "كلمة سرّ الحساب", "كَلِمة_مرور", "كلمة مرورك", "كلمة الدخول"],
  ["الرقم السري", "رقم سرى", "رمزك السري", "الرمز السرّي", "رمز المرور"],
])("%s, %s, %s and the like ask for a password", (...names) => {
  // Filtering first makes a failure list the names that were missed.
  expect(names.filter((name) => !asksForPassword(name))).toEqual([]);
});

test("other fields don't ask for a password", () => {
  // "passport" has no listed ending after "pass", and in "رقم السريال" no space follows "سري".
  const names = [
    "passport",
    "رقم الجواز",
    "passenger_name",
    "رقم السيرفر",
    "كلمات الإعلان",
    "رمز الدولة",
    "رقم السريال",
    "الرقم السريع",
  ];
  // "shipping" contains "pin", which counts only as a whole word.
  const others = ["playerId", "معرف اللاعب", "shipping", "الاسم", "بورد", "رقم الحساب"];
  expect([...names, ...others].filter((name) => asksForPassword(name))).toEqual([]);
});
