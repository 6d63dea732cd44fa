import { createStore } from "../lib/store";

/*
 * The app draws its alerts itself, one after the other (app/start/AlertHost.tsx). Android's own alerts are lost if the
 * app is in the background when they are shown, and a second one closes the first without an answer.
 */

export interface AlertButton {
  text: string;
  /** What the button acts on, such as one of several orders. It is shown above the button. */
  about?: string;
  onPress?: () => void;
  style?: "default" | "cancel" | "destructive";
}

interface AlertOptions {
  /** True if the user can close the alert without pressing a button. A tap beside it then does that, too. */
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
  /** Increases whenever a window opens that would cover the alert. */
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

/** Closes an alert. Only the first answer counts. */
export function answerAlert(alert: OpenAlert, onAnswer?: () => void): void {
  const { alerts } = queue.snapshot();
  if (!alerts.includes(alert)) return;
  queue.update({ alerts: alerts.filter((other) => other !== alert) });
  onAnswer?.();
}

/** Call it after opening a window, such as a sheet, to keep an open alert above it. */
export function raiseAlerts(): void {
  const { alerts, raised } = queue.snapshot();
  if (alerts.length) queue.update({ raised: raised + 1 });
}
