import { useState } from "react";
import { showAlert } from "../../../platform/alert";
import type { TelecomPolicy } from "../../../services/telecom/policy";
import { canUseCrossRegion } from "../../../services/telecom/quotes";
import type { PhoneData } from "../numbers/phoneData";

/** Whether orders for the number go through the northern account; chosen anew for each order. */
export function useNorthMode(telecomPolicy: TelecomPolicy, { phone, network }: PhoneData) {
  const [isNorthMode, setNorthMode] = useState(false);
  const northEnabled = canUseCrossRegion(telecomPolicy, phone, network);
  if (isNorthMode && !northEnabled) setNorthMode(false);

  return {
    isNorthMode: isNorthMode && northEnabled,
    northEnabled,
    northExchangeRate: telecomPolicy.crossRegion.exchangeRate,
    endNorthMode: () => setNorthMode(false),
    toggleNorthMode: () => {
      if (northEnabled) setNorthMode(!isNorthMode);
      else showAlert("غير متاح", "التنفيذ عبر حساب الشمال غير متاح لهذا الرقم حاليًا.");
    },
  };
}
