import * as Notifications from "expo-notifications";
import type { NotificationChannel, NotificationListener, ReceivedNotification } from "./notificationTypes";
import type { PermissionStatus } from "./permissions";
import { duringOutsideDialog } from "./outsideDialogs";

export type { NotificationChannel, ReceivedNotification } from "./notificationTypes";
export type { PermissionStatus } from "./permissions";

function readNotification({ date, request }: Notifications.Notification): ReceivedNotification {
  const { title, body, data } = request.content;
  return { identifier: request.identifier, title, body, data: data ?? {}, date };
}

export function showNotificationsInForeground(): void {
  Notifications.setNotificationHandler({
    handleNotification: async () => ({
      shouldShowBanner: true,
      shouldShowList: true,
      shouldPlaySound: true,
      shouldSetBadge: true,
    }),
  });
}

export async function setNotificationChannel({ id, ...channel }: NotificationChannel): Promise<void> {
  await Notifications.setNotificationChannelAsync(id, {
    ...channel,
    importance: Notifications.AndroidImportance.MAX,
  });
}

export function onNotificationReceived(listener: NotificationListener): () => void {
  const subscription = Notifications.addNotificationReceivedListener((received) =>
    listener(readNotification(received)),
  );
  return () => subscription.remove();
}

/** Also calls the listener for the tap that opened the app, which happened before there was a listener. */
export function onNotificationTapped(listener: NotificationListener): () => void {
  const handleTap = ({ notification }: Notifications.NotificationResponse) => {
    // Expo keeps the last response, and the listener of the next sign-in would get it again.
    Notifications.clearLastNotificationResponse();
    listener(readNotification(notification));
  };
  const subscription = Notifications.addNotificationResponseReceivedListener(handleTap);
  const openingTap = setTimeout(() => {
    const response = Notifications.getLastNotificationResponse();
    if (response) handleTap(response);
  });
  return () => {
    clearTimeout(openingTap);
    subscription.remove();
  };
}

/** Removes the notifications that the phone shows, and forgets a tap that no listener has got yet. */
export async function clearNotifications(): Promise<void> {
  Notifications.clearLastNotificationResponse();
  await Notifications.dismissAllNotificationsAsync();
}

export async function getNotificationPermission(): Promise<PermissionStatus> {
  return `${(await Notifications.getPermissionsAsync()).status}`;
}

export async function requestNotificationPermission(): Promise<PermissionStatus> {
  return `${(await duringOutsideDialog(Notifications.requestPermissionsAsync())).status}`;
}

/** Whether this build lacks the push service's file. If so, that is known at once, while a token takes some time. */
export async function lacksPushService(): Promise<boolean> {
  try {
    await Notifications.getDevicePushTokenAsync();
    return false;
  } catch (error) {
    return String(error).includes("Firebase Messaging instance");
  }
}

export async function getPushToken(projectId: string): Promise<string> {
  return (await Notifications.getExpoPushTokenAsync({ projectId })).data;
}
