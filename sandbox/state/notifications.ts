import { perAccount, type Account } from "./accounts";

export interface Notification {
  id: number;
  notification_id: string;
  title: string;
  body: string;
  type: string;
  /** The operation that the notification is about, if any. */
  canonical_operation_uid?: string;
  public_reference?: string;
  image_url?: string;
  media_key?: string;
  created_at: string;
  read: false;
}

export type Message = Omit<Notification, "id" | "notification_id" | "created_at" | "read">;

/** Oldest first. */
export const notificationsOf = perAccount<Notification[]>(() => []);

let sent = 0;

export function addNotification(account: Account, message: Message): Notification {
  sent += 1;
  const notification: Notification = {
    ...{ id: sent, notification_id: `notice-${sent}`, ...message },
    created_at: new Date().toISOString(),
    read: false,
  };
  notificationsOf(account).push(notification);
  return notification;
}
