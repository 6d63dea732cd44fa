/** Android pauses the timers of an app in the background. A short step that ends late shows how long it was paused. */
const STEP_MS = 1000;
const SLEPT_MS = 2000;
/** The minimum time left after such a pause. It is short, as the connection may have died meanwhile. */
const AFTER_SLEEP_MS = 30_000;
/** Fewer bytes count as silence: a reply that comes in so slowly would never end. */
const MIN_BYTES = 100;

/**
 * Calls `onSilence` once nothing was received for so many milliseconds. Call `noteBytes` with the number of bytes
 * whenever some arrive. After a pause in the background, which delays all replies, it waits for some more time.
 */
export function watchSilence(milliseconds: number, onSilence: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let uncountedBytes = 0;

  function wait(time: number): void {
    clearTimeout(timer);
    const step = Math.min(time, STEP_MS);
    const due = Date.now() + step;
    timer = setTimeout(() => {
      const left = time - step;
      const slept = Date.now() - due;
      if (slept > SLEPT_MS) wait(Math.max(left - slept, Math.min(milliseconds, AFTER_SLEEP_MS)));
      else if (left > 0) wait(left);
      else onSilence();
    }, step);
  }

  function noteBytes(bytes = MIN_BYTES): void {
    uncountedBytes += bytes;
    if (uncountedBytes < MIN_BYTES) return;
    uncountedBytes = 0;
    wait(milliseconds);
  }
  wait(milliseconds);
  return { noteBytes, stop: () => clearTimeout(timer) };
}
