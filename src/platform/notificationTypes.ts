/**
 * Shapes shared by the phone's and the browser's notification code, so callers handle both in one
 * way.
 */
export interface ReceivedNotification {
  identifier: string;
  title: string | null;
  body: string | null;
  data: Record<string, unknown>;
  /** Epoch ms. */
  date: number;
}

export interface NotificationChannel {
  id: string;
  name: string;
  lightColor: string;
  vibrationPattern: number[];
}

export type NotificationListener = (notification: ReceivedNotification) => void;
