import * as Sharing from "expo-sharing";
import { Share } from "react-native";
import { duringOutsideDialog, untilReturn } from "./outsideDialogs";

export function isSharingAvailable(): Promise<boolean> {
  return Sharing.isAvailableAsync();
}

/** Resolves when the share sheet is closed. */
export function shareFile(uri: string, options: { mimeType?: string; dialogTitle?: string }): Promise<void> {
  return duringOutsideDialog(Sharing.shareAsync(uri, options));
}

export async function shareText(text: string, title?: string): Promise<{ shared: boolean }> {
  // `Share.share` already resolves when the share sheet opens.
  const { action } = await Share.share({ message: text, title }, { dialogTitle: title });
  void untilReturn();
  return { shared: action === Share.sharedAction };
}
