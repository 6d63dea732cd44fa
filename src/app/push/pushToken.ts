import { buildSettings } from "../../platform/buildSettings";
import { deviceInfo } from "../../platform/device";
import {
  getNotificationPermission,
  getPushToken,
  requestNotificationPermission,
} from "../../platform/notifications";
import { setUpNotificationChannel } from "./notificationChannel";

/** The address under which the push service reaches this phone; empty when there is none. Never fails. */
export async function getCurrentPushToken({ requestPermission = false } = {}): Promise<string> {
  try {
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
