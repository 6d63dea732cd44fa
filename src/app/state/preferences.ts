import { storage } from "../../platform/storage";

export const THEME_KEY = "@theme_mode";
export const CLIPBOARD_KEY = "@clipboard_enabled";
export const APP_LOCK_KEY = "@bio_auth_enabled";

export interface Preferences {
  isDarkMode: boolean;
  isClipboardEnabled: boolean;
  isBioAuthEnabled: boolean;
}

/**
 * Only the settings that were stored, so that the others keep their defaults. Rejects if the app lock's can't be read, as the
 * app must not open unlocked then.
 */
export async function readPreferences(): Promise<Partial<Preferences>> {
  const read = (key: string) => storage.getItem(key).catch(() => null);
  const [theme, clipboard, appLock] = await Promise.all([
    read(THEME_KEY),
    read(CLIPBOARD_KEY),
    storage.getItem(APP_LOCK_KEY),
  ]);
  return {
    ...(theme !== null && { isDarkMode: theme === "dark" }),
    ...(clipboard !== null && { isClipboardEnabled: clipboard === "true" }),
    ...(appLock !== null && { isBioAuthEnabled: appLock === "true" }),
  };
}

/** Never rejects: a setting that can't be stored is valid until the app is closed. */
export async function storePreference(key: string, value: string): Promise<void> {
  await storage.setItem(key, value).catch(() => undefined);
}
