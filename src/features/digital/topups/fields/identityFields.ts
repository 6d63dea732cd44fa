import type { KeyboardTypeOptions } from "react-native";
import { asksForPassword } from "../../../../lib/asksForPassword";
import { text, toLatinDigits, visibleText, withoutPastedSpaces } from "../../../../lib/text";
import { firstNonEmpty, firstPresent, isRecord, ownValue, type Values } from "../../../../lib/values";

/** One field of an order's form, with all members of the provider's definition. */
export interface DigitalIdentityField extends Values {
  /** The app's own name for it, the same for all providers. */
  key: string;
  /** The provider's name. */
  sourceKey: string;
  label: string;
  optional: boolean;
  required: boolean;
  keyboardType: KeyboardTypeOptions;
}

/** Labels for a player differ from those for an account. */
export type FieldMode = "game" | "account";

/** The values as typed, by field key. */
export type FieldValues = Readonly<Record<string, string>>;

const NAMES_BY_KEY = {
  playerId: ["userid", "user_id", "playerid", "player_id", "uid"],
  accountId: ["accountid", "account_id", "account", "username", "user_name"],
  serverId: ["serverid", "server_id", "server"],
  zoneId: ["zoneid", "zone_id", "zone", "regionid", "region_id"],
  charname: ["charname", "character", "character_name", "charactername"],
  phoneNumber: ["phone", "phone_number", "phonenumber", "mobile", "mobile_number"],
};

const KEY_BY_NAME: Readonly<Record<string, string>> = Object.fromEntries(
  Object.entries(NAMES_BY_KEY).flatMap(([key, names]) => names.map((name) => [name, key])),
);

const LABELS: Readonly<Record<string, string>> = {
  playerId: "معرف اللاعب",
  accountId: "معرف الحساب",
  serverId: "معرف السيرفر",
  zoneId: "المنطقة",
  charname: "اسم الشخصية",
  phoneNumber: "رقم الهاتف",
};

const ID_KEYS = ["playerId", "accountId", "serverId", "zoneId"];

export function canonicalDigitalFieldKey(name: string): string {
  const folded = name
    .trim()
    .toLowerCase()
    .replace(/[\s-]+/g, "_");
  return ownValue(KEY_BY_NAME, folded) ?? (folded || "accountId");
}

export function normalizeDigitalIdentityField(
  definition: unknown,
  position = 0,
  mode: FieldMode = "account",
): DigitalIdentityField {
  const given = isRecord(definition) ? definition : {};
  const { source, field, key: ownKey, name, id, providerKey, provider_key } = given;
  const named =
    typeof definition === "string"
      ? definition
      : firstPresent(source, field, ownKey, name, id, providerKey, provider_key, `field_${position + 1}`);
  const key = canonicalDigitalFieldKey(String(named));
  const sourceKey = String(named) || key;
  const optional = given.optional === true || given.required === false;
  return {
    ...given,
    key,
    sourceKey,
    label: text(firstNonEmpty(given.label, given.title)) || defaultLabel(key, mode),
    optional,
    required: !optional,
    keyboardType: (text(given.keyboardType) as KeyboardTypeOptions) || defaultKeyboard(key, sourceKey),
  };
}

function defaultLabel(key: string, mode: FieldMode): string {
  if (mode === "game" && key === "accountId") return "معرف اللاعب";
  return ownValue(LABELS, key) ?? (mode === "game" ? "بيانات اللاعب" : "بيانات الحساب");
}

/** A number pad has no letters, so it is only for ids, which have none unless the provider says otherwise. */
function defaultKeyboard(key: string, sourceKey: string): KeyboardTypeOptions {
  if (key === "phoneNumber") return "phone-pad";
  return isId(key, sourceKey) ? "number-pad" : "default";
}

const isId = (key: string, sourceKey: string) => ID_KEYS.includes(key) && !/name/i.test(sourceKey);

/** The fields in the catalogue's record of a game or chat app, without duplicates. */
export function getConfiguredIdentityFields(
  item: Values | null | undefined,
  mode: FieldMode = "account",
): DigitalIdentityField[] {
  if (!item) return [];
  const { fields, inputFields, input_fields, requiredFields, required_fields } = item;
  const definitions = [
    ...readDefinitions(firstPresent(item.edFields, item.ed_fields)),
    ...readDefinitions(firstPresent(fields, inputFields, input_fields, requiredFields, required_fields)),
  ];
  const configured = definitions.map((definition, position) =>
    normalizeDigitalIdentityField(definition, position, mode),
  );
  return configured.filter(
    (field, position) => configured.findIndex((earlier) => isSameField(earlier, field)) === position,
  );
}

/** Definitions come as a list or as an object by the provider's keys. */
function readDefinitions(definitions: unknown): unknown[] {
  if (Array.isArray(definitions)) return definitions.filter(Boolean);
  if (!isRecord(definitions)) return [];
  return Object.entries(definitions).map(([source, value]) => {
    if (!isRecord(value)) return { source, label: String(value || "") };
    return firstNonEmpty(value.source, value.key, value.name) ? value : { ...value, source };
  });
}

export const isSameField = (one: DigitalIdentityField, other: DigitalIdentityField): boolean =>
  one.key === other.key && one.sourceKey === other.sourceKey;

/** What is sent for a field: names as the user sees them, ids in Latin digits, and numbers without spaces. */
function enteredValue({ key, sourceKey, keyboardType }: DigitalIdentityField, values: FieldValues): string {
  const entered = ownValue(values, key);
  const isName = keyboardType === "default" && !isId(key, sourceKey);
  return isName ? visibleText(entered) : withoutPastedSpaces(toLatinDigits(entered));
}

export interface EnteredField {
  key: string;
  label: string;
  value: string;
}

/** For whom the order is, in the words of the form. It is stored with the order, so a password isn't in it. */
export function describeEntered(
  fields: readonly DigitalIdentityField[],
  values: FieldValues,
): EnteredField[] {
  return fields
    .filter(
      ({ sourceKey, label, placeholder, type }) => !asksForPassword(sourceKey, label, placeholder, type),
    )
    .map((field) => ({ key: field.key, label: field.label, value: enteredValue(field, values) }))
    .filter(({ value }) => value);
}

/** Sends each value under the app's own name and under the provider's. */
export function buildDigitalFieldPayload(
  fields: readonly DigitalIdentityField[],
  values: FieldValues,
): Record<string, string> {
  const payload: Record<string, string> = {};
  for (const field of fields) {
    const value = enteredValue(field, values);
    if (!value) continue;
    payload[field.key] = value;
    const sourceKey = field.sourceKey.trim();
    if (sourceKey) payload[sourceKey] = value;
  }
  return payload;
}

export function findMissingField(
  fields: readonly DigitalIdentityField[],
  values: FieldValues,
): DigitalIdentityField | undefined {
  return fields.find((field) => field.required && !enteredValue(field, values));
}
