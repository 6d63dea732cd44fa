import { Linking } from "react-native";
import { untilReturn } from "./outsideDialogs";

/** Rejects when no app of the phone opens the address. */
export async function openLink(url: string): Promise<void> {
  await Linking.openURL(url);
  void untilReturn();
}

/** Where the user allows what he once refused. Ends when he comes back. */
export async function openAppSettings(): Promise<void> {
  await Linking.openSettings();
  await untilReturn();
}

export function canOpenLink(url: string): Promise<boolean> {
  return Linking.canOpenURL(url);
}

/** The link that started the app. */
export function getLaunchLink(): Promise<string | null> {
  return Linking.getInitialURL();
}

export function onLink(listener: (url: string) => void): () => void {
  const subscription = Linking.addEventListener("url", ({ url }) => listener(url));
  return () => subscription.remove();
}
