import { AppState } from "react-native";

export function isForeground(): boolean {
  return AppState.currentState === "active";
}

/** Hears every report, also of a state that the app was in already. */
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

/** Resolves with the next return to the app. */
export function nextForeground(): Promise<void> {
  return new Promise((resolve) => {
    const stopListening = onForeground(() => {
      stopListening();
      resolve();
    });
  });
}

/** Resolves at once while the person sees the app, else with the next return to it. */
export async function untilForeground(): Promise<void> {
  if (!isForeground()) await nextForeground();
}

/** What a person needs to see what has just come to the screen, before it counts as read or a press can be meant for it. */
export const SEEING_MS = 600;

/** Resolves once the person has seen the app for long enough to read what has just come to its screen. */
export async function untilRead(): Promise<void> {
  do {
    await untilForeground();
    await new Promise((resolve) => setTimeout(resolve, SEEING_MS));
  } while (!isForeground());
}
