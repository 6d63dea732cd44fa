import { toLatinDigits } from "../../../lib/text";
import { AUTH_MODES, type AuthCountry, type SignInMode } from "../../../services/account/constants";
import { authPhoneField, normalizeAuthPhone, writtenAuthPhone } from "../../../services/account/inputRules";
import { EMPTY_FORM, type AuthFormValues, type Region } from "./formRules";

const usualRegion = (country: AuthCountry): Region | "" => (country === "sa" ? "north" : "");

/** The phone field follows what is typed; while registering, the country and its region follow the number. */
export function withTypedPhone(form: AuthFormValues, mode: SignInMode, input: string): AuthFormValues {
  if (mode !== AUTH_MODES.REGISTER) {
    return { ...form, phone: writtenAuthPhone(input) || toLatinDigits(input).replace(/[^\d+]/g, "") };
  }
  const { country, phone } = authPhoneField(input, form.country);
  const region = country === form.country ? form.region : usualRegion(country);
  return { ...form, country, phone, region };
}

/** Picking a country clears the number, even if that country is selected already. */
export function withPickedCountry(form: AuthFormValues, country: AuthCountry): AuthFormValues {
  return { ...form, country, phone: "", region: usualRegion(country) };
}

/** The form for another mode: without the passwords, and without profile fields that the mode doesn't have. */
export function inMode(form: AuthFormValues, from: SignInMode, to: SignInMode): AuthFormValues {
  const next = { ...form, password: "", confirmation: "" };
  if (to === AUTH_MODES.REGISTER) {
    const { country, phone } = authPhoneField(form.phone, form.country);
    return { ...next, country, phone, region: form.region || usualRegion(country) };
  }
  if (from === AUTH_MODES.REGISTER) next.phone = normalizeAuthPhone(form.phone, form.country) || form.phone;
  const { region, name, businessName, referralCode } = EMPTY_FORM;
  return { ...next, region, name, businessName, referralCode };
}
