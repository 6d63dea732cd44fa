/*
 * Defines the values of the sign-in form and finds the first rule they break in the given mode.
 * `formProblem` checks the phone, then the profile if registering, then the password, and returns
 * a title and text for an alert, or null if the form may be sent. The rules change no values;
 * normalizing is left to the code that sends them.
 */
import {
  AUTH_MODES,
  type AuthCountry,
  type REGION_OPTIONS,
  type SignInMode,
} from "../../../services/account/constants";
import {
  isValidArabicFullName,
  isValidAuthPassword,
  isValidAuthPhone,
  isValidBusinessName,
  normalizeLoginPhone,
  registrationPhoneError,
} from "../../../services/account/inputRules";
import { REFERRAL_CODE_PATTERN } from "../referralCode";

export type Region = (typeof REGION_OPTIONS)[number]["key"];

/** Everything that the sign-in screen's forms hold, as typed. */
export interface AuthFormValues {
  /**
   * While registering, the number without its country code; in the other modes it may include the
   * code.
   */
  phone: string;
  country: AuthCountry;
  /**
   * Empty means that none is chosen yet, which a registration doesn't accept.
   */
  region: Region | "";
  name: string;
  businessName: string;
  referralCode: string;
  password: string;
  confirmation: string;
}

/**
 * Also supplies the blank profile fields when `inMode` leaves the registration.
 */
export const EMPTY_FORM: AuthFormValues = {
  phone: "",
  country: "ye",
  region: "",
  name: "",
  businessName: "",
  referralCode: "",
  password: "",
  confirmation: "",
};

/** The alert for the first rule that the form breaks. */
export interface FormProblem {
  title: string;
  text: string;
  /** The wrong field is one of the profile's, at the top of the registration. */
  isInProfile?: boolean;
}

/**
 * The conditions of a list are all worked out before `firstBroken` looks at them, so each must
 * cope with values that an earlier rule would refuse.
 */
type Rule = [isBroken: boolean, title: string, text: string];

/**
 * The order of the arguments is the order in which problems are reported, so put the upper field
 * first.
 */
function firstBroken(...rules: Rule[]): FormProblem | null {
  const broken = rules.find(([isBroken]) => isBroken);
  return broken ? { title: broken[1], text: broken[2] } : null;
}

/** The first problem of the form in its mode, or null. */
export function formProblem(form: AuthFormValues, mode: SignInMode): FormProblem | null {
  const problem = ensureValidPhone(form, mode);
  if (problem) return problem;
  if (mode === AUTH_MODES.LOGIN) return firstBroken([!form.password, "كلمة المرور", "أدخل كلمة المرور."]);
  // `??` moves on to the password just when the profile is in order or doesn't apply. In a reset
  // the left side is null from the start.
  return (mode === AUTH_MODES.REGISTER ? profileProblem(form) : null) ?? ensureValidPassword(form);
}

/**
 * Registration checks the number against the chosen country. The other modes normalize it first,
 * so 0512345678 is accepted and 77123456, with eight digits, isn't.
 */
function ensureValidPhone({ phone, country }: AuthFormValues, mode: SignInMode): FormProblem | null {
  const error =
    mode === AUTH_MODES.REGISTER
      ? registrationPhoneError(phone, country)
      : !isValidAuthPhone(normalizeLoginPhone(phone)) && "أدخل رقم هاتف صحيحًا للدولة المحددة.";
  return error ? { title: "رقم غير صالح", text: error } : null;
}

/**
 * Each problem found here is marked `isInProfile`, which makes the form scroll to its top. The
 * referral code may be empty but not incomplete: "SV-" alone is refused.
 */
function profileProblem({ name, businessName, region, referralCode }: AuthFormValues): FormProblem | null {
  const problem = firstBroken(
    [!isValidArabicFullName(name), "الاسم الكامل", "أدخل الاسم الرباعي على الأقل باللغة العربية فقط."],
    [!isValidBusinessName(businessName), "الاسم الظاهر", "أدخل الاسم الذي سيظهر للآخرين."],
    [!region, "المنطقة", "حدد منطقة الحساب."],
    [
      referralCode !== "" && !REFERRAL_CODE_PATTERN.test(referralCode),
      "رمز الإحالة",
      "أدخل رمز إحالة صحيحًا أو اترك الخانة فارغة.",
    ],
  );
  // `&&` passes null on unchanged, so a valid profile doesn't turn into an object with nothing but
  // the mark.
  return problem && { ...problem, isInProfile: true };
}

/**
 * Used for new passwords, not for login. "short1" fails the first rule, having six characters, so
 * its confirmation isn't compared yet.
 */
function ensureValidPassword({ password, confirmation }: AuthFormValues): FormProblem | null {
  return firstBroken(
    [
      !isValidAuthPassword(password),
      "كلمة مرور غير صالحة",
      "استخدم 8 أحرف على الأقل مع حرف ورقم. يمكنك استخدام الرموز مثل ! @ # $.",
    ],
    [password !== confirmation, "كلمة المرور", "كلمتا المرور غير متطابقتين."],
  );
}
