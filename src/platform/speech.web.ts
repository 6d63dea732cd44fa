/*
 * Speaks texts with the browser's own speech synthesis. Each text goes into the sandbox's records
 * first, so it is noted even where no voice can say it. `speak` doesn't wait for voices and takes
 * an empty list as having none, whereas `hasVoice` gives them up to a second to load.
 */
import type { SpeechOptions } from "./speechTypes";
import { sandboxRecords } from "./web/sandboxControls";

export type { SpeechOptions } from "./speechTypes";

/** Resolves when the text was spoken, or at once in a browser without a voice. */
export async function speak(text: string, options: SpeechOptions): Promise<void> {
  sandboxRecords.spoken.push({ text, ...options });
  if (!("speechSynthesis" in window) || speechSynthesis.getVoices().length === 0) return;

  const utterance = Object.assign(new SpeechSynthesisUtterance(text), {
    lang: options.language,
    volume: options.volume ?? 1,
    pitch: options.pitch ?? 1,
  });
  await new Promise<void>((resolve, reject) => {
    utterance.onend = () => resolve();
    // `stopSpeaking` ends an utterance with such an error, so a text that was cut short on purpose
    // resolves like a finished one.
    utterance.onerror = ({ error }) =>
      error === "canceled" || error === "interrupted"
        ? resolve()
        : reject(new Error(`Speech failed: ${error}`));
    speechSynthesis.speak(utterance);
  });
}

export async function hasVoice(language: string): Promise<boolean> {
  if (!("speechSynthesis" in window)) return false;
  if (speechSynthesis.getVoices().length === 0) {
    // Browsers load their voices at the first request.
    await new Promise((resolve) => {
      speechSynthesis.addEventListener("voiceschanged", resolve, { once: true });
      // The event may never come. The timer then ends the wait, and an empty list gives false.
      setTimeout(resolve, 1000);
    });
  }
  return speechSynthesis.getVoices().some(({ lang }) => lang.startsWith(language));
}

export function stopSpeaking(): void {
  if ("speechSynthesis" in window) speechSynthesis.cancel();
}
