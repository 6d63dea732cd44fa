import * as Clipboard from "expo-clipboard";

export function readClipboard(): Promise<string> {
  return Clipboard.getStringAsync();
}

/** Rejects when the text was not copied. */
export async function writeClipboard(text: string): Promise<void> {
  if (!(await Clipboard.setStringAsync(text))) throw new Error("The phone did not take the text.");
}
