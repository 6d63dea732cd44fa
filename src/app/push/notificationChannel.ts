import { setNotificationChannel } from "../../platform/notifications";

/** The one channel in which the phone shows the app's notifications. */
export function setUpNotificationChannel(): Promise<void> {
  return setNotificationChannel({
    id: "default",
    name: "الإشعارات العامة",
    lightColor: "#F59E0B",
    vibrationPattern: [0, 250, 250, 250],
  });
}
