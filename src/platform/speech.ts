import * as Speech from "expo-speech";
import { waitAtMost } from "../lib/waitAtMost";
import type { SpeechOptions } from "./speechTypes";

export type { SpeechOptions } from "./speechTypes";

const ENGINE_START_MS = 10_000;

/** Counts the interruptions. */
let turn = 0;

/** Resolves when the text was spoken, or at once if the phone has no voice for the language. Rejects if it fails. */
export async function speak(
  text: string,
  { language, volume, voiceName, pitch }: SpeechOptions,
): Promise<void> {
  // Another language's voice would spell the letters out or read nonsense.
  const ownTurn = turn;
  const voices = await voicesFor(language);
  if (!voices.length || ownTurn !== turn) return;
  const voice = voiceName && voices.find((name) => name.startsWith(voiceName));
  // Android keeps the last pitch until another one is set.
  const sound = voice ? { voice, pitch: 1 } : { pitch };
  await new Promise<void>((resolve, reject) => {
    Speech.speak(text, {
      ...sound,
      language,
      volume,
      onDone: resolve,
      onStopped: resolve,
      onError: reject,
    });
  });
}

export const hasVoice = async (language: string) => (await voicesFor(language)).length > 0;

async function voicesFor(wanted: string): Promise<string[]> {
  // On a phone without any text-to-speech engine, this never resolves.
  const voices = (await waitAtMost(ENGINE_START_MS, Speech.getAvailableVoicesAsync())) ?? [];
  return voices.filter(({ language }) => language.startsWith(wanted)).map(({ identifier }) => identifier);
}

export function stopSpeaking(): void {
  turn += 1;
  void Speech.stop();
}
