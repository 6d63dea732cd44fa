import { useState } from "react";
import { digitsOnly } from "../../../lib/text";
import { isOneKeyApart } from "./enteredPhone";
import { groupedPhone } from "./phoneDisplay";

/**
 * Shows the number in groups of digits. Grouping them again moves the caret to the end, so while the user corrects
 * digits inside the number, the text stays as typed. Otherwise the next digit would be inserted in the wrong place.
 */
export function useGroupedPhone(phone: string, onChangeText: (entered: string) => void) {
  const [corrected, setCorrected] = useState("");
  const shownText = digitsOnly(corrected) === phone ? corrected : groupedPhone(phone);

  return {
    shownText,
    regroup: () => setCorrected(""),
    changeText: (entered: string) => {
      const isAtEnd = entered.startsWith(shownText) || shownText.startsWith(entered);
      const isCorrection = !isAtEnd && isOneKeyApart(entered, shownText) && /^[\d ]+$/.test(entered);
      setCorrected(isCorrection ? entered : "");
      onChangeText(entered);
    },
  };
}
