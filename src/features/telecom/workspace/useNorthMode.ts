/*
 * Remembers the number for which the north was chosen instead of a plain flag, and compares it
 * with the current number on each render. Another number, or a policy that no longer allows it,
 * thus ends the mode without an effect.
 */
import { useState } from "react";
import { showAlert } from "../../../platform/alert";
import type { TelecomPolicy } from "../../../services/telecom/policy";
import { canUseCrossRegion } from "../../../services/telecom/quotes";
import type { PhoneData } from "../numbers/phoneData";

/** Whether the next order goes through the northern account. The agent chooses it again for each order and number. */
export function useNorthMode(telecomPolicy: TelecomPolicy, { phone, network }: PhoneData) {
  const [northPhone, setNorthPhone] = useState("");
  const northEnabled = canUseCrossRegion(telecomPolicy, phone, network);
  const isNorthMode = northEnabled && northPhone === phone;
  // Forgets the choice during the render, so going back to the earlier number does not switch the
  // mode on again. The condition is false once the text is empty, so this cannot loop.
  if (northPhone && !isNorthMode) setNorthPhone("");

  return {
    isNorthMode,
    northEnabled,
    northExchangeRate: telecomPolicy.crossRegion.exchangeRate,
    endNorthMode: () => setNorthPhone(""),
    toggleNorthMode: () => {
      if (northEnabled) setNorthPhone(isNorthMode ? "" : phone);
      else showAlert("غير متاح", "التنفيذ عبر حساب الشمال غير متاح لهذا الرقم حاليًا.");
    },
  };
}
