/*
 * Imitates the phone's notifications in a browser. Events of the sandbox server come in over one
 * connection and go either to the listeners for received notifications or to those for taps. A
 * received one can also appear as a banner, and a tap on it reaches the tap listeners. The first
 * listener of either kind opens the connection. Permission and the presence of the push service
 * are read from the sandbox settings.
 */
import { text } from "../lib/text";
import { asRecord } from "../lib/values";
import { buildSettings } from "./buildSettings";
import type { NotificationChannel, NotificationListener, ReceivedNotification } from "./notificationTypes";
import type { PermissionStatus } from "./permissions";
import { hideBanner, showBanner } from "./web/banner";
import { requestSandboxPermission, sandboxSettings } from "./web/sandboxControls";

export type { NotificationChannel, ReceivedNotification } from "./notificationTypes";
export type { PermissionStatus } from "./permissions";

const receivedListeners = new Set<NotificationListener>();
const tappedListeners = new Set<NotificationListener>();
let areShownInForeground = false;

function tap(notification: ReceivedNotification) {
  tappedListeners.forEach((listener) => listener(notification));
}

function receive(notification: ReceivedNotification) {
  receivedListeners.forEach((listener) => listener(notification));
  // The listeners have been called by now: a missing permission only holds back the banner.
  if (!areShownInForeground || sandboxSettings().notificationPermission !== "granted") return;
  // Leaves out a null or empty part, so a title without a body gives one line and no trailing
  // break.
  const lines = [notification.title, notification.body].filter(Boolean).join("\n");
  showBanner("notification", lines, () => tap(notification));
}

let events: EventSource | null = null;

/** The sandbox server stands in for the push service. */
function listenToServer() {
  // Both sets of listeners share the connection, so later calls end here. It stays open when
  // listeners leave.
  if (events || !buildSettings.sandbox || !("EventSource" in window)) return;
  events = new EventSource(`${buildSettings.workerUrl}/sandbox/events`);
  events.onmessage = ({ data }: MessageEvent<string>) => {
    const event = asRecord(JSON.parse(data));
    const notification = {
      identifier: text(event.identifier),
      title: text(event.title) || null,
      body: text(event.body) || null,
      data: asRecord(event.data),
      date: Number(event.date),
    };
    // Any action other than "tap" counts as a received notification.
    if (event.action === "tap") tap(notification);
    else receive(notification);
  };
}

function listen(listeners: Set<NotificationListener>, listener: NotificationListener): () => void {
  listenToServer();
  // A set holds the same function once, however often it is added.
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

export function showNotificationsInForeground(): void {
  areShownInForeground = true;
}

/** A browser has no channels. */
export async function setNotificationChannel(_channel: NotificationChannel): Promise<void> {}

export const onNotificationReceived = (listener: NotificationListener) => listen(receivedListeners, listener);
export const onNotificationTapped = (listener: NotificationListener) => listen(tappedListeners, listener);

export async function clearNotifications(): Promise<void> {
  hideBanner("notification");
}

export async function getNotificationPermission(): Promise<PermissionStatus> {
  return sandboxSettings().notificationPermission;
}

export async function requestNotificationPermission(): Promise<PermissionStatus> {
  return requestSandboxPermission("notificationPermission");
}

export async function lacksPushService(): Promise<boolean> {
  return sandboxSettings().missingModules.includes("ExpoPushTokenManager");
}

export async function getPushToken(_projectId: string): Promise<string> {
  return "ExponentPushToken[sandbox-browser]";
}
