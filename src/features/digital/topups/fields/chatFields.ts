/*
 * Builds the input fields of a chat app: the account first, the other configured fields in their
 * order, and a phone number if the app demands one.
 */
import { firstPresent, type Values } from "../../../../lib/values";
import {
  canonicalDigitalFieldKey,
  getConfiguredIdentityFields,
  isSameField,
  normalizeDigitalIdentityField,
  type DigitalIdentityField,
} from "./identityFields";

/** The account and all other fields of the chat app. */
export function getChatInputFields(app: Values | null | undefined): DigitalIdentityField[] {
  if (!app) return [];
  const configured = getConfiguredIdentityFields(app);
  const mainName = String(firstPresent(app.numField, app.num_field, "accountId"));
  const mainKeys = [canonicalDigitalFieldKey(mainName), "accountId", "playerId"];
  // For the fields "phone" and "uid" with numField "user", uid has the key playerId, which is
  // among mainKeys, so it moves to the front. If nothing matches, an account field is made up.
  const main =
    configured.find(({ key, sourceKey }) => mainKeys.includes(key) || sourceKey === mainName) ??
    normalizeDigitalIdentityField({ source: mainName, label: "معرف الحساب", required: true });
  const fields = [main, ...configured.filter((field) => !isSameField(field, main))];
  return needsPhone(app) ? withRequiredPhone(fields) : fields;
}

/**
 * The two spellings follow different rules: requirePhone must be the boolean true, while
 * require_phone may be 1 or "1".
 */
const needsPhone = ({ requirePhone, require_phone }: Values): boolean =>
  requirePhone === true || Number(require_phone) === 1;

/**
 * A configured phone field keeps its place and label and just becomes required.
 */
function withRequiredPhone(fields: DigitalIdentityField[]): DigitalIdentityField[] {
  const phone = fields.find(({ key }) => key === "phoneNumber");
  if (phone) {
    return fields.map((field) => (field === phone ? { ...phone, required: true, optional: false } : field));
  }
  const definition = {
    source: "phoneNumber",
    label: "رقم الهاتف",
    required: true,
    keyboardType: "phone-pad",
  };
  return [...fields, normalizeDigitalIdentityField(definition, fields.length)];
}
