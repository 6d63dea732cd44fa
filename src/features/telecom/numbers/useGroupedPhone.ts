import { useState } from "react";
import { digitsOnly } from "../../../lib/text";
import { LOCAL_PHONE_LENGTH } from "../../../services/telecom/operators";
import { isOneKeyApart, typedDigit } from "./enteredPhone";
import { groupedPhone } from "./phoneDisplay";

/**
 * The properties of a text field that shows the number in groups of digits. Grouping them again moves the caret to the
 * end, so while the user corrects digits inside the number, the text stays as typed. Otherwise the next digit would be
 * inserted in the wrong place.
 *
 * A press on a complete number selects it, as it is usually the last customer's.
 */
export function useGroupedPhone(phone: string, onChangeText: (entered: string) => void) {
  const [corrected, setCorrected] = useState("");
  /** The number that was there when the field got the focus; empty after the first change, null without the focus. */
  const [phoneAtFocus, setPhoneAtFocus] = useState<string | null>(null);
  const shownText = digitsOnly(corrected) === phone ? corrected : groupedPhone(phone);
  const isComplete = phone.length === LOCAL_PHONE_LENGTH;

  function changeText(entered: string): void {
    const isAtEnd = entered.startsWith(shownText) || shownText.startsWith(entered);
    const isCorrection = !isAtEnd && isOneKeyApart(entered, shownText) && /^[\d ]+$/.test(entered);
    setCorrected(isCorrection ? entered : "");
    onChangeText(entered);
  }

  return {
    value: shownText,
    // Only until the press: Android would also select the text whenever the focused field changes its width.
    selectTextOnFocus: isComplete && phoneAtFocus === null,
    onFocus: () => setPhoneAtFocus(phone),
    onBlur: () => {
      setPhoneAtFocus(null);
      setCorrected("");
    },
    onChangeText: (entered: string) => {
      // A second press moves the caret instead, but the first digit still begins the next number.
      const firstDigit = isComplete && phone === phoneAtFocus ? typedDigit(entered, shownText) : "";
      setPhoneAtFocus("");
      changeText(firstDigit || entered);
    },
  };
}
