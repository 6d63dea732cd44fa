import { AppState } from "react-native";

export function isForeground(): boolean {
  return AppState.currentState === "active";
}

function onChangeTo(wanted: "active" | "background", listener: () => void): () => void {
  const subscription = AppState.addEventListener("change", (state) => {
    if (state === wanted) listener();
  });
  return () => subscription.remove();
}

export const onForeground = (listener: () => void) => onChangeTo("active", listener);
export const onBackground = (listener: () => void) => onChangeTo("background", listener);
