import { useState } from "react";
import { phoneDataOf } from "./phoneData";
import { markedPhone } from "./phoneDisplay";
import {
  changePhoneText,
  clearPhone,
  leavePhoneField,
  NO_PHONE_INPUT,
  replacePhone,
  touchClearButton,
} from "./phoneInput";

const LABEL = "رقم الهاتف";
const TYPE_AGAIN = "أعد كتابة الرقم";

/** The customer's number, and the properties of the text field in which it is entered. */
export function usePhoneInput() {
  const [input, setInput] = useState(NO_PHONE_INPUT);
  const { phone, text, fieldId, isUnclear } = input;

  return {
    phoneData: phoneDataOf(phone),
    /** Replaces whatever is in the field. */
    enterPhone: (found: string) => setInput((current) => replacePhone(current, found)),
    touchClearButton: () => setInput(touchClearButton),
    clearPhone: () => setInput(clearPhone),
    /** The `key` of the text field. */
    fieldId,
    field: {
      replaceTextOnEntry: true,
      value: text,
      leftText: phone && markedPhone(phone),
      placeholder: isUnclear ? TYPE_AGAIN : LABEL,
      "aria-label": LABEL,
      onLeave: () => setInput(leavePhoneField),
      onChangeText: (entered: string) =>
        setInput((current) =>
          current.fieldId === fieldId ? changePhoneText(current, entered, text) : current,
        ),
    },
  };
}

export type PhoneInputState = ReturnType<typeof usePhoneInput>;
