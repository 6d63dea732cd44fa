import { isForUser } from "../../../lib/text";
import { isForeground, onForeground, untilForeground } from "../../appState";

const SECOND_MS = 1000;

export interface Attempt {
  /** Aborted when the work is no longer waited for. */
  signal: AbortSignal;
  /** Tells that the work goes on. */
  onSign: () => void;
}

interface Patience {
  attempts: number;
  /** So long may the work be silent while the person looks at the app. */
  silenceS: number;
  signal?: AbortSignal;
}

/** The work has not told anything for too long. */
export class SilentWork extends Error {}

/**
 * Android takes an encoder away from an app that is out of sight, or ends the page that uses it, and nobody may hear of
 * it: what fails or falls silent begins anew. A failure with a message for the person is final.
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
    // The clock itself stands still while the phone shows another app.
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
