import { useState } from "react";

/**
 * Calls `onChange` before another number is drawn. If `isNextNumber` is true, whatever was chosen for the last one must be
 * emptied. Only one more digit continues a number: two customers' numbers may begin alike, or differ in one digit.
 */
export function usePhoneChange(phone: string, onChange: (isNextNumber: boolean) => void): void {
  const [drawnPhone, setDrawnPhone] = useState(phone);
  if (phone === drawnPhone) return;
  setDrawnPhone(phone);
  onChange(drawnPhone !== "" && phone.slice(0, -1) !== drawnPhone);
}
