/*
 * Connects the device's notifications to the app while a user is signed in, and draws nothing. One
 * effect keeps the user's notification store listening, and another prepares the channel and
 * forwards notifications as app events. Failures in setting up or stopping are saved as runtime
 * errors, so they don't crash the app.
 */
import { useEffect } from "react";
import { getNotificationScope } from "../../features/home/notifications/notificationRecords";
import { getNotificationStore } from "../../features/home/notifications/notificationStore";
import { useApp } from "../../frame/AppContext";
import {
  NOTIFICATION_OPENED,
  NOTIFICATION_RECEIVED,
  toNotificationEvent,
} from "../../frame/notificationEvent";
import { appEvents } from "../../lib/appEvents";
import { createSingleFlight } from "../../lib/singleFlight";
import {
  onNotificationReceived,
  onNotificationTapped,
  type ReceivedNotification,
} from "../../platform/notifications";
import { setUpNotificationChannel } from "../push/notificationChannel";
import { setBootStage } from "./bootStage";
import { saveRuntimeError } from "./runtimeErrors";

/**
 * Kept outside the component so that it is shared by all its mounts.
 */
const singleFlight = createSingleFlight();

/** While a user is signed in, emits an app event for each received and each tapped notification. */
export function GlobalNotificationEngine() {
  const { isAuth, userInfo } = useApp();
  // The effect below depends on this string, so a new `userInfo` object with the same scope
  // doesn't restart the store's listening.
  const listOwner = isAuth && userInfo ? getNotificationScope(userInfo) : "";

  useEffect(() => (listOwner ? getNotificationStore(listOwner).listen() : undefined), [listOwner]);

  useEffect(() => {
    if (!isAuth) return undefined;
    void singleFlight("channel", prepareChannel);
    return listenToNotifications();
  }, [isAuth]);

  return null;
}

/**
 * The final boot stage is set after a failure too, once the error has been saved.
 */
async function prepareChannel(): Promise<void> {
  setBootStage("setupPushNotifications started");
  try {
    await setUpNotificationChannel();
  } catch (error) {
    await saveRuntimeError("setupPushNotifications", error);
  } finally {
    setBootStage("setupPushNotifications finished");
  }
}

function listenToNotifications(): () => void {
  // Each listener is noted as soon as it is registered, so if the second registration throws, the
  // first can still be stopped.
  const stops: (() => void)[] = [];
  try {
    const emitAs = (event: string) => (notification: ReceivedNotification) =>
      appEvents.emit(event, toNotificationEvent(notification));
    stops.push(onNotificationReceived(emitAs(NOTIFICATION_RECEIVED)));
    stops.push(onNotificationTapped(emitAs(NOTIFICATION_OPENED)));
  } catch (error) {
    void saveRuntimeError("notification_listeners_setup", error);
  }
  return () => {
    try {
      stops.forEach((stop) => stop());
    } catch (error) {
      void saveRuntimeError("notification_listeners_cleanup", error);
    }
  };
}
