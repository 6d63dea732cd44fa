/*
 * Holds the switch settings for a mounted screen, starting from the defaults with the ready flag
 * down. A read of the store and an app event can both replace them. A counter shared by the two
 * paths decides which result may still be applied.
 */
import { useEffect, useState } from "react";
import { appEvents } from "../../../lib/appEvents";
import { isRecord } from "../../../lib/values";
import { readStoredSwitch } from "./storedSwitch";
import {
  loadTelecomLocalSettings,
  TELECOM_LOCAL_SETTINGS_DEFAULTS,
  TELECOM_LOCAL_SETTINGS_EVENT,
  type TelecomLocalSettings,
} from "./telecomLocalSettings";

interface TelecomLocalSettingsState {
  telecomLocalSettings: TelecomLocalSettings;
  /** The stored settings have been read. */
  telecomLocalSettingsReady: boolean;
}

const NOT_READ: TelecomLocalSettingsState = {
  telecomLocalSettings: TELECOM_LOCAL_SETTINGS_DEFAULTS,
  telecomLocalSettingsReady: false,
};

/** The settings of this phone, kept up to date with changes on other screens. */
export function useTelecomLocalSettingsState(): TelecomLocalSettingsState {
  const [state, setState] = useState(NOT_READ);

  useEffect(() => {
    let latestRead = 0;

    async function read(): Promise<void> {
      const thisRead = ++latestRead;
      // A store that fails counts as read, with the defaults, so the ready flag still goes up.
      const settings = await loadTelecomLocalSettings().catch(() => TELECOM_LOCAL_SETTINGS_DEFAULTS);
      // Example: read 1 is waiting when read 2 starts; the counter is 2, so the result of read 1
      // is ignored.
      if (thisRead !== latestRead) return;
      setState({ telecomLocalSettings: settings, telecomLocalSettingsReady: true });
    }

    function handleChange(payload: unknown): void {
      if (!isRecord(payload)) {
        // The held values stay visible during the new read; only the flag changes.
        setState((held) => ({ ...held, telecomLocalSettingsReady: false }));
        void read();
        return;
      }
      // Drops the result of a running read, as the saved settings are newer.
      latestRead += 1;
      setState(({ telecomLocalSettings: held }) => ({
        telecomLocalSettings: {
          ymAutoQueryEnabled: readStoredSwitch(payload.ymAutoQueryEnabled, held.ymAutoQueryEnabled),
        },
        telecomLocalSettingsReady: true,
      }));
    }

    void read();
    const stopListening = appEvents.on(TELECOM_LOCAL_SETTINGS_EVENT, handleChange);
    return () => {
      // Reads are numbered from 1, so 0 makes a running one stale after the unmount.
      latestRead = 0;
      stopListening();
    };
  }, []);

  return state;
}
