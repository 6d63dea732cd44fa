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
/** Resolves when the person comes back from another app. */
export function nextForeground(): Promise<void> {
  return new Promise((resolve) => {
    const stopListening = onForeground(() => {
      stopListening();
      resolve();
    });
  });
}

export const onBackground = (listener: () => void) => onChangeTo("background", listener);

/** Resolves at once while the person sees the app, else with the next return to it. */
export function untilForeground(): Promise<void> {
  return new Promise((resolve) => {
    if (isForeground()) {
      resolve();
      return;
    }
    const stopListening = onForeground(() => {
      stopListening();
      resolve();
    });
  });
}
