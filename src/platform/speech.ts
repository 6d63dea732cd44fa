import * as Speech from "expo-speech";
import type { SpeechOptions } from "./speechTypes";

export type { SpeechOptions } from "./speechTypes";

/** Counts the interruptions. */
let turn = 0;

/** Ends with the speech; at once on a phone without a voice for the language. Rejects when it fails. */
export async function speak(text: string, options: SpeechOptions): Promise<void> {
  // Another language's voice would spell the letters out or read nonsense.
  const ownTurn = turn;
  const voices = await Speech.getAvailableVoicesAsync();
  const hasVoice = voices.some(({ language }) => language.startsWith(options.language));
  if (!hasVoice || ownTurn !== turn) return;
  await new Promise<void>((resolve, reject) => {
    Speech.speak(text, { ...options, onDone: resolve, onStopped: resolve, onError: reject });
  });
}

export function stopSpeaking(): void {
  turn += 1;
  void Speech.stop();
}
