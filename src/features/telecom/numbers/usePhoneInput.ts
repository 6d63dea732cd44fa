import { useEffect, useState } from "react";
import { onKeyboardHide } from "../../../platform/keyboard";
import { useSVTheme } from "../../../ui";
import { phoneDataOf } from "./phoneData";
import { markedPhone } from "./phoneDisplay";
import { changePhoneText, leavePhoneField, NO_PHONE_INPUT, replacePhone } from "./phoneInput";

const LABEL = "رقم الهاتف";
const TYPE_AGAIN = "أعد كتابة الرقم";

/** The customer's number, and the properties of the text field in which it is entered. */
export function usePhoneInput() {
  const { colors } = useSVTheme();
  const [input, setInput] = useState(NO_PHONE_INPUT);
  const { phone, text, fieldId, isUnclear } = input;

  // When the agent closes the keyboard, Android leaves the focus in the field.
  useEffect(() => onKeyboardHide(() => setInput(leavePhoneField)), []);

  const left = phone && !text ? markedPhone(phone) : "";
  return {
    phoneData: phoneDataOf(phone),
    /** Replaces whatever is in the field. */
    enterPhone: (found: string) => setInput((current) => replacePhone(current, found)),
    /** Keeps the focus. */
    clearPhone: () => setInput((current) => ({ ...NO_PHONE_INPUT, fieldId: current.fieldId })),
    /** The `key` of the text field. */
    fieldId,
    field: {
      value: text,
      placeholder: left || (isUnclear ? TYPE_AGAIN : LABEL),
      placeholderTextColor: left ? colors.text : colors.textMuted,
      // Screen readers don't say a placeholder like a value.
      "aria-label": left ? `${LABEL} ${left}` : LABEL,
      onBlur: () => setInput(leavePhoneField),
      onChangeText: (entered: string) =>
        setInput((current) => (current.fieldId === fieldId ? changePhoneText(current, entered) : current)),
    },
  };
}

export type PhoneInputState = ReturnType<typeof usePhoneInput>;
