import { useEffect, useState } from "react";

/** Whether the moment, in epoch ms, has come; tells as soon as it does. */
export function useIsPast(moment: number): boolean {
  const [passed, setPassed] = useState(() => (Date.now() >= moment ? moment : 0));
  useEffect(() => {
    const timer = setTimeout(() => setPassed(moment), Math.max(0, moment - Date.now()));
    return () => clearTimeout(timer);
  }, [moment]);
  return passed === moment;
}
