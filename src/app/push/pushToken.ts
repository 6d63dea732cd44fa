/*
 * Gets the push token in a fixed order: channel, real device, permission, project id, token. The
 * first step that fails ends it with an empty string.
 */
import { buildSettings } from "../../platform/buildSettings";
import { deviceInfo } from "../../platform/device";
import {
  getNotificationPermission,
  getPushToken,
  requestNotificationPermission,
} from "../../platform/notifications";
import { setUpNotificationChannel } from "./notificationChannel";

/** The push service's token for this phone; empty if there is none. Never rejects. */
export async function getCurrentPushToken({ requestPermission = false } = {}): Promise<string> {
  try {
    // Comes before the permission question, which Android 13 and later show only to apps that have
    // a channel.
    await setUpNotificationChannel();
    if (!deviceInfo.isDevice) return "";
    let permission = await getNotificationPermission();
    if (permission !== "granted" && requestPermission) permission = await requestNotificationPermission();
    if (permission !== "granted" || !buildSettings.pushProjectId) return "";
    return (await getPushToken(buildSettings.pushProjectId)).trim();
  } catch {
    return "";
  }
}
