/*
 * Renders one input of a product's form from its catalog description. The kind of the field
 * decides the keyboard, the fallback placeholder and whether typed digits become Latin, while the
 * value stays with the parent and changes through onChange.
 */
import type { TextInputProps } from "react-native";
import { toLatinDigits } from "../../../lib/text";
import { ownValue } from "../../../lib/values";
import { SVTextField } from "../../../ui";
import type { OzmoCustomField } from "./catalog/catalog";
import { ozmoInputKind, type OzmoInputKind, type TypedFields } from "./ordering/inputs";

interface CustomFieldProps {
  field: OzmoCustomField;
  values: TypedFields;
  /**
   * For email and phone fields the typed text arrives with Latin digits, for text fields
   * unchanged.
   */
  onChange: (key: string, typed: string) => void;
  onFocus: () => void;
  editable: boolean;
}

const INPUTS: Record<OzmoInputKind, Pick<TextInputProps, "keyboardType" | "autoComplete" | "placeholder">> = {
  email: { keyboardType: "email-address", autoComplete: "email", placeholder: "أدخل بريدك الإلكتروني" },
  phone: { keyboardType: "phone-pad", autoComplete: "tel", placeholder: "أدخل رقم الهاتف" },
  text: { autoComplete: "off", placeholder: "أدخل البيانات" },
};

/** One field of a product's form. */
export function CustomField({ field, values, onChange, ...input }: CustomFieldProps) {
  const kind = ozmoInputKind(field);
  // The placeholder is split off because the field's own texts take precedence over it. The rest
  // goes to the input as it is.
  const { placeholder, ...keyboard } = INPUTS[kind];
  const value = ownValue(values, field.key) ?? "";
  // An empty label counts as missing too: Arabic first, then English, then the key.
  const label = field.label_ar || field.label_en || field.key;
  return (
    <SVTextField
      {...input}
      {...keyboard}
      label={field.is_required ? `${label} *` : label}
      placeholder={field.placeholder_ar || field.placeholder_en || placeholder}
      value={value}
      // A phone set to Arabic types Arabic digits.
      onChangeText={(typed) => onChange(field.key, kind === "text" ? typed : toLatinDigits(typed))}
      ltr={kind !== "text" && value !== ""}
      maxLength={2000}
      autoCapitalize="none"
      autoCorrect={false}
    />
  );
}
