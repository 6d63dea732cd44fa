/*
 * Offers the sign-in countries through AuthChoiceField under a fixed label. Its country prop does
 * not accept the empty value, so the caller must start with a country.
 */
import { bidiLtr } from "../../../lib/display";
import { AUTH_COUNTRIES, type AuthCountry } from "../../../services/account/constants";
import { AuthChoiceField, type AuthChoiceFieldProps } from "./AuthChoiceField";

/**
 * Built once when the module loads. bidiLtr keeps the dial code in left-to-right order beside the
 * Arabic name.
 */
const COUNTRY_OPTIONS = AUTH_COUNTRIES.map(({ key, label, dialCode, flag }) => ({
  key,
  label: `${flag} ${label}  ${bidiLtr(dialCode)}`,
}));

interface AuthCountryPickerProps extends Omit<
  AuthChoiceFieldProps<AuthCountry>,
  "label" | "value" | "options"
> {
  country: AuthCountry;
}

export function AuthCountryPicker({ country, ...field }: AuthCountryPickerProps) {
  return <AuthChoiceField {...field} label="الدولة" value={country} options={COUNTRY_OPTIONS} />;
}
