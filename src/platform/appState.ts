import { AppState } from "react-native";
import { sleep } from "../lib/sleep";

export function isForeground(): boolean {
  return AppState.currentState === "active";
}

/** Also calls the listener if Android reports the state that the app is already in. */
export function onAppStateChange(listener: (state: string) => void): () => void {
  const subscription = AppState.addEventListener("change", listener);
  return () => subscription.remove();
}

function onChangeTo(wanted: "active" | "background", listener: () => void): () => void {
  return onAppStateChange((state) => {
    if (state === wanted) listener();
  });
}

export const onForeground = (listener: () => void) => onChangeTo("active", listener);
export const onBackground = (listener: () => void) => onChangeTo("background", listener);

/** Resolves when the app next comes to the foreground. */
export function nextForeground(): Promise<void> {
  return new Promise((resolve) => {
    const stopListening = onForeground(() => {
      stopListening();
      resolve();
    });
  });
}

/** Resolves at once if the app is in the foreground, else when it comes back there. */
export async function untilForeground(): Promise<void> {
  if (!isForeground()) await nextForeground();
}

/**
 * The time that the user needs to see something that has just appeared. Before it has passed, an outcome doesn't count
 * as read, and a press can't be meant for a new control.
 */
export const SEEING_MS = 600;

/** Resolves once the app has been in the foreground long enough for the user to see what has just appeared. */
export async function untilRead(): Promise<void> {
  do {
    await untilForeground();
    await sleep(SEEING_MS);
  } while (!isForeground());
}
