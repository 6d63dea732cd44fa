/** A phone's timers stand still while it shows another app. Short ones tell how long that was. */
const STEP_MS = 1000;
const SLEPT_MS = 2000;
/** What is left at least after a sleep: not long, as the connection may have died meanwhile. */
const AFTER_SLEEP_MS = 30_000;
/** What comes in smaller drops never ends, and is as good as nothing. */
const LEAST_BYTES = 100;

/**
 * Tells once nothing was heard for so long. Call `hear` at every sign of life, with the bytes that came. An app that
 * slept meanwhile could hear nothing: it gets some more time.
 */
export function watchSilence(milliseconds: number, onSilence: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let unheard = 0;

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

  function hear(bytes = LEAST_BYTES): void {
    unheard += bytes;
    if (unheard < LEAST_BYTES) return;
    unheard = 0;
    wait(milliseconds);
  }
  wait(milliseconds);
  return { hear, stop: () => clearTimeout(timer) };
}
