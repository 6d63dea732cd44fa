import * as Notifications from "expo-notifications";
import { serialByKey } from "../lib/serialQueue";
import { asList, parseJson } from "../lib/values";
import type { NotificationChannel, NotificationListener, ReceivedNotification } from "./notificationTypes";
import type { PermissionStatus } from "./permissions";
import { duringOutsideDialog } from "./outsideDialogs";
import { storage } from "./storage";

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

const TAPS_KEY = "@sarvo_tapped_notifications";
const MAX_TAPS = 20;

/**
 * False for a tap that a listener has got already. After each restart of the bundle, Expo reports the tap again that opened
 * the app, and another account may be signed in by then.
 */
const isNewTap = ({ date, request }: Notifications.Notification): Promise<boolean> =>
  serialByKey(TAPS_KEY, async () => {
    // Pushes of the same tag have the same identifier.
    const tap = `${request.identifier} ${date}`;
    const known = asList(parseJson((await storage.getItem(TAPS_KEY)) ?? ""));
    if (known.includes(tap)) return false;
    await storage.setItem(TAPS_KEY, JSON.stringify([tap, ...known].slice(0, MAX_TAPS)));
    return true;
  });

/** Also calls the listener for the tap that opened the app, which happened before there was a listener. */
export function onNotificationTapped(listener: NotificationListener): () => void {
  let isListening = true;
  const handleTap = async ({ notification }: Notifications.NotificationResponse) => {
    // Expo keeps the last response, and the listener of the next sign-in would get it again.
    Notifications.clearLastNotificationResponse();
    const isNew = await isNewTap(notification).catch(() => true);
    if (isNew && isListening) listener(readNotification(notification));
  };
  const subscription = Notifications.addNotificationResponseReceivedListener(
    (response) => void handleTap(response),
  );
  const openingTap = setTimeout(() => {
    const response = Notifications.getLastNotificationResponse();
    if (response) void handleTap(response);
  });
  return () => {
    isListening = false;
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
