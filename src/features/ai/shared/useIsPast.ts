import { useEffect, useState } from "react";
import { clamp } from "../../../lib/clamp";
import { onForeground } from "../../../platform/appState";

/**
 * Whether the moment, in epoch ms, has come; tells as soon as it does. `longestWait` is for a moment of the server's that
 * a phone with a slow clock takes for far away.
 */
export function useIsPast(moment: number, longestWait = Infinity): boolean {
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
