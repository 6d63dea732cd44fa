import { useState } from "react";
import { digitsOnly } from "../../../lib/text";
import { isOneKeyApart } from "./enteredPhone";
import { groupedPhone } from "./phoneDisplay";

/**
 * Grouping the digits anew sends the caret to the end. So while digits inside the number are corrected, the text stays
 * as it is typed; otherwise the next digit would land in the wrong place.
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
