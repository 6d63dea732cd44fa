import { useEffect, useState } from "react";
import { onForeground } from "../../../platform/appState";

/** Whether the moment, in epoch ms, has come; tells as soon as it does. */
export function useIsPast(moment: number): boolean {
  const [passed, setPassed] = useState(() => (Date.now() >= moment ? moment : 0));
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const wait = () => {
      clearTimeout(timer);
      timer = setTimeout(() => setPassed(moment), Math.max(0, moment - Date.now()));
    };
    wait();
    // A timer stands still while the app is out of sight.
    const stopListening = onForeground(wait);
    return () => {
      clearTimeout(timer);
      stopListening();
    };
  }, [moment]);
  return passed === moment;
}
