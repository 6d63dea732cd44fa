/*
 * Holds the build's client id and server address together with fixed key strings in one frozen
 * object, and gives the address in the form that callers join to a path.
 */
import { buildSettings } from "../../platform/buildSettings";

export const CONFIG = Object.freeze({
  CLIENT_ID: buildSettings.clientId,
  WORKER_URL: buildSettings.workerUrl,
  USER_INFO_KEY: "@sarvo_user_info",
  AUTH_PUSH_TOKEN_KEY: "@sarvo_auth_activation_push_token",
  HOME_CONFIG_KEY: "@sarvo_home_config_cache",
  TELECOM_CATALOG_CACHE_KEY: "@sarvo_telecom_catalog_cache",
  DIGITAL_CATALOG_CACHE_KEY: "@sarvo_digital_catalog_cache",
});

/** The API server's base address, without a slash at its end. */
export function getWorkerBaseUrl(): string {
  // Paths begin with a slash, so one left here would be doubled.
  return CONFIG.WORKER_URL.trim().replace(/\/+$/, "");
}
