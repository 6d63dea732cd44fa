/*
 * Flattens a received notification into one event shape. Identifiers and media are looked up in
 * the notification's data under camelCase or snake_case keys, and gaps get defaults.
 */
import { text } from "../lib/text";
import { firstNonEmpty } from "../lib/values";
import type { ReceivedNotification } from "../platform/notifications";

export const NOTIFICATION_RECEIVED = "new_notification_received";
export const NOTIFICATION_OPENED = "notification_opened";

/** The payload of the app's events for received and tapped notifications. */
export interface NotificationEvent {
  id: string;
  operationUid: string;
  notificationId: string;
  publicReference: string;
  title: string;
  body: string;
  /**
   * Passed on unconverted, like the two media fields, so a listener must check its type before
   * use.
   */
  type: unknown;
  imageUrl: unknown;
  mediaKey: unknown;
  date: string;
}

/**
 * `now` replaces a `date` that is zero or negative, and in milliseconds is the last resort for
 * `id`.
 */
export function toNotificationEvent(notification: ReceivedNotification, now = new Date()): NotificationEvent {
  const data = notification.data ?? {};
  const operationUid = text(firstNonEmpty(data.operationUid, data.operation_uid));
  const notificationId = text(firstNonEmpty(data.notificationId, data.notification_id));
  // A notification that was tapped in Android's list may have arrived hours ago.
  const date = notification.date > 0 ? new Date(notification.date) : now;
  // The operation comes first in `id`, so two notifications about the same operation share one.
  return {
    id: operationUid || notificationId || notification.identifier || String(now.getTime()),
    operationUid,
    notificationId,
    publicReference: text(firstNonEmpty(data.publicReference, data.public_reference, data.operationRef)),
    title: notification.title || "إشعار جديد",
    body: notification.body || "",
    type: data.type || "info",
    imageUrl: firstNonEmpty(data.imageUrl, data.image_url) ?? "",
    mediaKey: firstNonEmpty(data.mediaKey, data.media_key) ?? "",
    date: date.toISOString(),
  };
}
