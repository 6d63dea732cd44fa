/*
 * Rerenders a component when the app enters or leaves the foreground.
 */
import { useSyncExternalStore } from "react";
import { isForeground, onBackground, onForeground } from "../platform/appState";

/** Whether the user sees the app now. */
export function useAppInFront(): boolean {
  return useSyncExternalStore(listen, isForeground);
}

/**
 * Kept outside the hook, as React would subscribe again whenever it got a new function.
 */
function listen(listener: () => void): () => void {
  const stops = [onForeground(listener), onBackground(listener)];
  return () => stops.forEach((stop) => stop());
}
