import { useState } from "react";
import { LOCAL_PHONE_LENGTH } from "../../../services/telecom/operators";

/**
 * Calls `onChange` before another number is drawn. If `isNextNumber` is true, whatever was chosen for the last one must be
 * emptied: it was complete, or the field is empty now. Two customers' numbers may differ in one digit only.
 */
export function usePhoneChange(phone: string, onChange: (isNextNumber: boolean) => void): void {
  const [drawnPhone, setDrawnPhone] = useState(phone);
  if (phone === drawnPhone) return;
  setDrawnPhone(phone);
  onChange(!phone || drawnPhone.length === LOCAL_PHONE_LENGTH);
}
