import { useEffect, useState } from "react";
import { appEvents } from "../../lib/appEvents";
import { isRecord } from "../../lib/values";
import type { AutoUpdateState } from "./apk/autoUpdateState";
import { AUTO_UPDATE_STATE_EVENT, AUTO_UPDATE_STATE_REQUEST_EVENT } from "./updateEvents";

/** The last state that the APK updater has sent, or null before the first one. */
export function useAutoUpdateState(): Partial<AutoUpdateState> | null {
  const [state, setState] = useState<Partial<AutoUpdateState> | null>(null);
  useEffect(() => {
    // Listens first, as the reply is sent at once.
    const stopListening = appEvents.on(AUTO_UPDATE_STATE_EVENT, (payload) =>
      setState(isRecord(payload) ? payload : null),
    );
    appEvents.emit(AUTO_UPDATE_STATE_REQUEST_EVENT);
    return stopListening;
  }, []);
  return state;
}
