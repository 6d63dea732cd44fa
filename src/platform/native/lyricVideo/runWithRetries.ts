import { isForUser } from "../../../lib/text";
import { isForeground, onForeground, untilForeground } from "../../appState";

const SECOND_MS = 1000;

export interface Attempt {
  /** Aborted when nothing waits for the work any more. */
  signal: AbortSignal;
  /** Call it whenever the work makes progress. */
  onSignOfLife: () => void;
}

interface RetryOptions {
  attempts: number;
  /** How long the work may show no progress while the app is in the foreground. */
  silenceS: number;
  signal?: AbortSignal;
}

/** The work has shown no progress for too long. */
export class StalledWork extends Error {}

/**
 * Runs the work, and starts it again if it fails or shows no progress. Android takes the encoder away from an app in the
 * background, or ends the page that uses it, sometimes without an error. A failure with a message for the user is final.
 */
export async function runWithRetries<T>(
  work: (attempt: Attempt) => Promise<T>,
  options: RetryOptions,
): Promise<T> {
  for (let left = options.attempts - 1; ; left -= 1) {
    try {
      return await attemptOnce(work, options);
    } catch (error) {
      const isFinal = error instanceof Error && isForUser(error.message);
      if (left <= 0 || isFinal || options.signal?.aborted) throw error;
      await untilForeground();
    }
  }
}

function attemptOnce<T>(
  work: (attempt: Attempt) => Promise<T>,
  { silenceS, signal }: RetryOptions,
): Promise<T> {
  const controller = new AbortController();
  let silentS = 0;
  const onSignOfLife = () => {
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
      if (silentS >= silenceS) giveUp(new StalledWork("The work is silent"));
    }, SECOND_MS);
    // The interval doesn't run while the app is in the background.
    const stopListening = onForeground(onSignOfLife);
    signal?.addEventListener("abort", cancel);
    stopWaiting = () => {
      clearInterval(clock);
      stopListening();
      signal?.removeEventListener("abort", cancel);
    };
    if (signal?.aborted) cancel();
    else work({ signal: controller.signal, onSignOfLife }).then(resolve, reject);
  });
  return attempt.finally(stopWaiting);
}
