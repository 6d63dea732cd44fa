import { bidiLtr } from "../../../lib/display";
import { withUnit } from "../../../lib/money";
import { toNumber } from "../../../lib/numbers";
import { firstText, text } from "../../../lib/text";
import { countryForAuthPhone } from "../../../services/account/inputRules";
import type { UserInfo } from "../../../services/account/userInfo";

/** Empty if the account has none. The server may send a name of digits as a number. */
export const businessName = (user: UserInfo | null): string =>
  firstText(user?.business_name, user?.businessName);

export const displayName = (user: UserInfo | null): string => businessName(user) || "سارفو";

/** The letters in place of a missing picture. */
export function initialsOf(name: string): string {
  const words = name.trim().split(/\s+/).slice(0, 2);
  return words.map((word) => [...word][0]).join("") || "SV";
}

export function countryName(user: UserInfo | null): string {
  const isSaudi = user?.country === "sa" || countryForAuthPhone(String(user?.phone ?? "")) === "sa";
  return isSaudi ? "السعودية" : "اليمن";
}

/** The account's discount, or the empty text when it has none. */
export function discountText(user: UserInfo | null): string {
  if (toNumber(user?.commission_value) <= 0) return "";
  const value = user?.commission_value;
  return user?.commission_type === "percent" ? bidiLtr(`${value} %`) : withUnit(text(value));
}
