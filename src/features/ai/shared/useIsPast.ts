import { useEffect, useState } from "react";
import { clamp } from "../../../lib/clamp";
import { onForeground } from "../../../platform/appState";
import { correctedNow } from "../../../services/serverClock";

const remaining = (moment: number): number => moment - correctedNow().getTime();

/**
 * Whether a time of the server, in epoch ms, has passed. Renders again as soon as it has. If the phone's clock is slow, the
 * time counts as passed after `longestWait` ms at the latest.
 */
export function useIsPast(moment: number, longestWait: number): boolean {
  const [passed, setPassed] = useState(() => (remaining(moment) <= 0 ? moment : 0));
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const wait = () => {
      clearTimeout(timer);
      timer = setTimeout(() => setPassed(moment), clamp(remaining(moment), 0, longestWait));
    };
    wait();
    // Timers stop while the app is in the background.
    const stopListening = onForeground(wait);
    return () => {
      clearTimeout(timer);
      stopListening();
    };
  }, [moment, longestWait]);
  return passed === moment;
}
