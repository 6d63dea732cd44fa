import { Linking } from "react-native";
import { untilReturn } from "./ownDialogs";

/** Rejects when no app of the phone opens the address. */
export async function openLink(url: string): Promise<void> {
  await Linking.openURL(url);
  untilReturn();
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
