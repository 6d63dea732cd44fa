import { useSyncExternalStore } from "react";
import { daysBefore } from "../../../lib/dates";
import { onForeground } from "../../../platform/appState";
import { serverNow } from "../../../services/serverClock";

const LOOK_AGAIN_MS = 60_000;

/** Midnight at which today began, in epoch ms. It follows the clock while the screen is open. */
export const useToday = (): number => useSyncExternalStore(listen, lastMidnight);

const lastMidnight = (): number => daysBefore(serverNow(), 0).getTime();

function listen(listener: () => void): () => void {
  const timer = setInterval(listener, LOOK_AGAIN_MS);
  // Android stops timers while the phone sleeps.
  const stopListening = onForeground(listener);
  return () => {
    clearInterval(timer);
    stopListening();
  };
}
