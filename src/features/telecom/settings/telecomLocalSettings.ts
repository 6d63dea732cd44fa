import { storage } from "../../../platform/storage";
import { readStoredSwitch } from "./storedSwitch";

/** Preferences of this phone, the same for every account. */
export interface TelecomLocalSettings {
  /** Query a Yemen Mobile line automatically on the packages tab. */
  ymAutoQueryEnabled: boolean;
}

export const TELECOM_LOCAL_SETTINGS_DEFAULTS: TelecomLocalSettings = { ymAutoQueryEnabled: true };

export const TELECOM_LOCAL_SETTINGS_KEYS = { ymAutoQueryEnabled: "telecom.ymAutoQueryEnabled" } as const;

/** The app event after the settings were saved. Its payload is the saved record. */
export const TELECOM_LOCAL_SETTINGS_EVENT = "sarvo_telecom_local_settings_changed";

export async function loadTelecomLocalSettings(): Promise<TelecomLocalSettings> {
  const stored = await storage.getItem(TELECOM_LOCAL_SETTINGS_KEYS.ymAutoQueryEnabled);
  return { ymAutoQueryEnabled: readStoredSwitch(stored, TELECOM_LOCAL_SETTINGS_DEFAULTS.ymAutoQueryEnabled) };
}

/** Resolves to the whole saved record; rejects when the store does. */
export async function saveTelecomLocalSettings(
  patch: Partial<TelecomLocalSettings>,
): Promise<TelecomLocalSettings> {
  const settings = { ...(await loadTelecomLocalSettings()), ...patch };
  await storage.setItem(TELECOM_LOCAL_SETTINGS_KEYS.ymAutoQueryEnabled, String(settings.ymAutoQueryEnabled));
  return settings;
}
