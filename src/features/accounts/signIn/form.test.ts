/*
 * Tests the pure functions behind the sign-in form: which problem is reported first, and how
 * typing, picking a country and changing the mode alter the values. No rendering is involved, as
 * each function takes a form and returns a result.
 */
import { inMode, withPickedCountry, withTypedPhone } from "./formChanges";
import { EMPTY_FORM, formProblem, type AuthFormValues } from "./formRules";

// Corrections add up, so each row repairs the problem that the row before reported and uncovers
// the next. The first row's bad referral code stays unreported until phone, name, display name and
// region are right, which proves the order. An empty code is then accepted, as it is optional.
test("a registration shows one problem at a time, in the order of the form", () => {
  const corrections: [Partial<AuthFormValues>, string | undefined][] = [
    [{ referralCode: "SV-ABC" }, "رقم غير صالح"],
    [{ phone: "771234567" }, "الاسم الكامل"],
    [{ name: "صالح  سعيد عوض بامخرمة" }, "الاسم الظاهر"],
    [{ businessName: "مركز الساحل" }, "المنطقة"],
    [{ region: "south" }, "رمز الإحالة"],
    [{ referralCode: "SV-ABCDEFGHJKLMNP1O" }, "رمز الإحالة"],
    [{ referralCode: "" }, "كلمة مرور غير صالحة"],
    [{ password: "sahel2027" }, "كلمة المرور"],
    [{ confirmation: "sahel2027" }, undefined],
  ];
  let form = EMPTY_FORM;
  for (const [correction, title] of corrections) {
    form = { ...form, ...correction };
    expect(formProblem(form, "register")?.title).toBe(title);
  }
});

// Login asks just for a password that isn't empty, so a single space passes, whereas a reset
// applies the full password rule before comparing the confirmation.
test.each([
  ["login", { phone: "77123456", password: "x" }, "أدخل رقم هاتف صحيحًا للدولة المحددة."],
  ["login", { phone: "0512345678" }, "أدخل كلمة المرور."],
  ["login", { phone: "741234567", password: " " }, undefined],
  ["password_reset", { phone: "0512345678", password: "short1" }, expect.stringContaining("8 أحرف")],
  ["password_reset", { phone: "0512345678", password: "sahel2027" }, "كلمتا المرور غير متطابقتين."],
] as const)("%s with %j: %s", (mode, values, text) => {
  // `toEqual` is needed because an expected value may be a matcher such as `stringContaining`.
  expect(formProblem({ ...EMPTY_FORM, ...values }, mode)?.text).toEqual(text);
});

test("while registering, the country and its region follow the number; a picked country clears the number", () => {
  const saudi = withTypedPhone(EMPTY_FORM, "register", "0512345678");
  expect(saudi).toMatchObject({ country: "sa", region: "north", phone: "512345678" });
  const choseSouth = { ...saudi, region: "south" } as const;
  // The country is still "sa", so the region that the user chose survives the edit.
  expect(withTypedPhone(choseSouth, "register", "0512345679")).toMatchObject({ region: "south" });
  // "77" switches the country to "ye", which has no usual region, so the field is emptied for the
  // user to choose.
  expect(withTypedPhone(saudi, "register", "77")).toMatchObject({ country: "ye", region: "", phone: "77" });
  // Picking the country that is already selected still resets "south" to "north" and empties the
  // number.
  expect(withPickedCountry(choseSouth, "sa")).toMatchObject({ region: "north", phone: "" });
  // Outside registration, Arabic digits become Latin and everything but digits and the plus is
  // dropped. The next case finds the phone number within a sentence and leaves out the unrelated
  // 105.
  expect(withTypedPhone(saudi, "login", "+٩٦٧ 77-1").phone).toBe("+967771");
  expect(withTypedPhone(saudi, "login", "حساب 105 رقم 0771 234 567").phone).toBe("771234567");
});

test("changing the mode keeps the number, but no passwords and no fields that the mode doesn't have", () => {
  const typed = { ...EMPTY_FORM, name: "صالح", referralCode: "SV-", password: "a", confirmation: "b" };
  const registering = { ...typed, country: "sa", region: "south", phone: "512345678" } as const;

  const login = inMode(registering, "register", "login");
  // Leaving the registration puts the country's code into the number, since login mode shows no
  // dial code beside the field.
  expect(login).toEqual({ ...EMPTY_FORM, country: "sa", phone: "966512345678" });
  expect(inMode({ ...login, password: "a" }, "login", "password_reset")).toEqual(login);
  // Going back splits 966512345678 into country and number again, and the emptied region gets its
  // usual value.
  expect(inMode(login, "login", "register")).toMatchObject({ phone: "512345678", region: "north" });
  // An incomplete number can't be normalized, so it is kept as typed instead of being lost.
  expect(inMode({ ...registering, phone: "5123" }, "register", "login").phone).toBe("5123");
});
