import { perAccount, type Account } from "./accounts";

export interface Notification {
  id: number;
  notification_id: string;
  title: string;
  body: string;
  type: string;
  created_at: string;
  read: false;
}

/** Oldest first. */
export const notificationsOf = perAccount<Notification[]>(() => []);

let sent = 0;

export function addNotification(account: Account, title: string, body: string, type = "info"): Notification {
  sent += 1;
  const created_at = new Date().toISOString();
  const notification: Notification = {
    ...{ id: sent, notification_id: `notice-${sent}`, title, body, type, created_at },
    read: false,
  };
  notificationsOf(account).push(notification);
  return notification;
}
