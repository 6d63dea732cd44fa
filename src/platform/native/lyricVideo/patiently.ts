import { isForUser } from "../../../lib/text";
import { isForeground, onForeground, untilForeground } from "../../appState";

const SECOND_MS = 1000;

export interface Attempt {
  /** Aborted when nothing waits for the work any more. */
  signal: AbortSignal;
  /** Call it whenever the work makes progress. */
  onSign: () => void;
}

interface Patience {
  attempts: number;
  /** How long the work may show no progress while the app is in the foreground. */
  silenceS: number;
  signal?: AbortSignal;
}

/** The work has shown no progress for too long. */
export class SilentWork extends Error {}

/**
 * Runs the work, and starts it again if it fails or shows no progress. Android takes the encoder away from an app in the
 * background, or ends the page that uses it, sometimes without an error. A failure with a message for the user is final.
 */
export async function patiently<T>(work: (attempt: Attempt) => Promise<T>, patience: Patience): Promise<T> {
  for (let left = patience.attempts - 1; ; left -= 1) {
    try {
      return await attemptOnce(work, patience);
    } catch (error) {
      const isFinal = error instanceof Error && isForUser(error.message);
      if (left <= 0 || isFinal || patience.signal?.aborted) throw error;
      await untilForeground();
    }
  }
}

function attemptOnce<T>(work: (attempt: Attempt) => Promise<T>, { silenceS, signal }: Patience): Promise<T> {
  const controller = new AbortController();
  let silentS = 0;
  const onSign = () => {
    silentS = 0;
  };
  let stopWaiting = () => {};
  const attempt = new Promise<T>((resolve, reject) => {
    const giveUp = (reason: Error) => {
      controller.abort(reason);
      reject(reason);
    };
    const cancel = () => giveUp(new Error("The work was cancelled"));
    const clock = setInterval(() => {
      silentS = isForeground() ? silentS + 1 : 0;
      if (silentS >= silenceS) giveUp(new SilentWork("The work is silent"));
    }, SECOND_MS);
    // The interval doesn't run while the app is in the background.
    const stopListening = onForeground(onSign);
    signal?.addEventListener("abort", cancel);
    stopWaiting = () => {
      clearInterval(clock);
      stopListening();
      signal?.removeEventListener("abort", cancel);
    };
    if (signal?.aborted) cancel();
    else work({ signal: controller.signal, onSign }).then(resolve, reject);
  });
  return attempt.finally(stopWaiting);
}
