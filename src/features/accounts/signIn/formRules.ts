import {
  isValidArabicFullName,
  isValidAuthPassword,
  isValidAuthPhone,
  isValidBusinessName,
  isValidRegistrationPhone,
  normalizeArabicFullName,
  normalizeAuthPhone,
  normalizeBusinessName,
  normalizeLoginPhone,
  registrationPhoneError,
} from "../../../services/account/inputRules";
import type { AuthCountry, REGION_OPTIONS } from "../../../services/account/constants";
import { REFERRAL_CODE } from "../referralCode";

export type Region = (typeof REGION_OPTIONS)[number]["key"];

/** Everything that the sign-in screen's forms hold, as typed. */
export interface AuthFormValues {
  phone: string;
  country: AuthCountry;
  region: Region | "";
  name: string;
  businessName: string;
  referralCode: string;
  password: string;
  confirmation: string;
}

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

/** The first rule that a form breaks, as the alert says it. */
export interface FormProblem {
  title: string;
  text: string;
}

type Rule = [isBroken: boolean, title: string, text: string];

function firstBroken(rules: Rule[]): FormProblem | null {
  const broken = rules.find(([isBroken]) => isBroken);
  return broken ? { title: broken[1], text: broken[2] } : null;
}

const passwordRules = ({ password, confirmation }: AuthFormValues): Rule[] => [
  [
    !isValidAuthPassword(password),
    "كلمة مرور غير صالحة",
    "استخدم 8 أحرف على الأقل مع حرف ورقم. يمكنك استخدام الرموز مثل ! @ # $.",
  ],
  [password !== confirmation, "كلمة المرور", "كلمتا المرور غير متطابقتين."],
];

const knownPhoneRule = ({ phone }: AuthFormValues): Rule => [
  !isValidAuthPhone(normalizeLoginPhone(phone)),
  "رقم غير صالح",
  "أدخل رقم هاتف صحيحًا للدولة المحددة.",
];

export function loginProblem(form: AuthFormValues): FormProblem | null {
  return firstBroken([knownPhoneRule(form), [!form.password, "كلمة المرور", "أدخل كلمة المرور."]]);
}

export function passwordResetProblem(form: AuthFormValues): FormProblem | null {
  return firstBroken([knownPhoneRule(form), ...passwordRules(form)]);
}

export function registrationProblem(form: AuthFormValues): FormProblem | null {
  const { phone, country, name, businessName, region, referralCode } = form;
  return firstBroken([
    [
      !isValidRegistrationPhone(normalizeAuthPhone(phone, country), country),
      "رقم غير صالح",
      registrationPhoneError(phone, country),
    ],
    [
      !isValidArabicFullName(normalizeArabicFullName(name)),
      "الاسم الكامل",
      "أدخل الاسم الرباعي على الأقل باللغة العربية فقط.",
    ],
    [
      !isValidBusinessName(normalizeBusinessName(businessName)),
      "الاسم الظاهر",
      "أدخل الاسم الذي سيظهر للآخرين.",
    ],
    [!region, "المنطقة", "حدد منطقة الحساب."],
    [
      referralCode !== "" && !REFERRAL_CODE.test(referralCode),
      "رمز الإحالة",
      "أدخل رمز إحالة صحيحًا أو اترك الخانة فارغة.",
    ],
    ...passwordRules(form),
  ]);
}
