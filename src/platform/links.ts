import { Linking } from "react-native";
import { untilReturn } from "./outsideDialogs";

/** Rejects if no app can open the address. */
export async function openLink(url: string): Promise<void> {
  await Linking.openURL(url);
  void untilReturn();
}

/** Opens Android's settings of this app, where refused permissions can be granted. Resolves when the user returns. */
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
