import { useEffect, useState } from "react";
import { clamp } from "../../../lib/clamp";
import { onForeground } from "../../../platform/appState";

/**
 * Whether a moment of the server's, in epoch ms, has come; tells as soon as it does. To a phone with a slow clock the
 * moment seems far away: it has come after `longestWait` at the latest.
 */
export function useIsPast(moment: number, longestWait: number): boolean {
  const [passed, setPassed] = useState(() => (Date.now() >= moment ? moment : 0));
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const wait = () => {
      clearTimeout(timer);
      timer = setTimeout(() => setPassed(moment), clamp(moment - Date.now(), 0, longestWait));
    };
    wait();
    // A timer stands still while the app is out of sight.
    const stopListening = onForeground(wait);
    return () => {
      clearTimeout(timer);
      stopListening();
    };
  }, [moment, longestWait]);
  return passed === moment;
}
