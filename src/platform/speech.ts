import * as Speech from "expo-speech";
import type { SpeechOptions } from "./speechTypes";

export type { SpeechOptions } from "./speechTypes";

/** Ends with the speech; rejects when it fails. */
export function speak(text: string, options: SpeechOptions): Promise<void> {
  return new Promise((resolve, reject) => {
    Speech.speak(text, { ...options, onDone: resolve, onStopped: resolve, onError: reject });
  });
}

export function stopSpeaking(): void {
  void Speech.stop();
}
