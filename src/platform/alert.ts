import { createStore } from "../lib/store";

/*
 * The app draws its alerts itself, one after the other (app/start/AlertHost.tsx): Android loses those of its own that are
 * shown while the app isn't in front, and a second one closes the first without an answer.
 */

export interface AlertButton {
  text: string;
  onPress?: () => void;
  style?: "default" | "cancel" | "destructive";
}

interface AlertOptions {
  /** Whether the alert may be left without pressing a button; it may not unless this is true. */
  cancelable?: boolean;
  onDismiss?: () => void;
}

export interface OpenAlert extends AlertOptions {
  id: number;
  title: string;
  message: string;
  buttons: readonly AlertButton[];
}

interface AlertQueue {
  /** The first one is on the screen. */
  alerts: readonly OpenAlert[];
  /** Grows whenever something opened that would cover it. */
  raised: number;
}

const DEFAULT_BUTTONS: readonly AlertButton[] = [{ text: "حسنًا" }];

const queue = createStore<AlertQueue>({ alerts: [], raised: 0 });
let lastId = 0;

export const alertQueue = { snapshot: queue.snapshot, subscribe: queue.subscribe };

export function showAlert(
  title: string,
  message = "",
  buttons: readonly AlertButton[] = DEFAULT_BUTTONS,
  options: AlertOptions = {},
): void {
  lastId += 1;
  queue.update({ alerts: [...queue.snapshot().alerts, { id: lastId, title, message, buttons, ...options }] });
}

/** Ends an alert. It takes one answer only. */
export function answerAlert(alert: OpenAlert, onAnswer?: () => void): void {
  const { alerts } = queue.snapshot();
  if (!alerts.includes(alert)) return;
  queue.update({ alerts: alerts.filter((other) => other !== alert) });
  onAnswer?.();
}

/** For whatever opens a window of its own: an alert stays above it. */
export function raiseAlerts(): void {
  const { alerts, raised } = queue.snapshot();
  if (alerts.length) queue.update({ raised: raised + 1 });
}
