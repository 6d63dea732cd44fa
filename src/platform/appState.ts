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
