/** How much later than planned a timer fires where the phone had put the app to sleep. */
const SLEPT_MS = 5000;

/**
 * Tells once nothing was heard for so long. Call `hear` at every sign of life. An app that slept meanwhile could hear
 * nothing: its time begins anew.
 */
export function watchSilence(milliseconds: number, onSilence: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;

  function hear(): void {
    clearTimeout(timer);
    const due = Date.now() + milliseconds;
    timer = setTimeout(() => (Date.now() - due > SLEPT_MS ? hear() : onSilence()), milliseconds);
  }
  hear();
  return { hear, stop: () => clearTimeout(timer) };
}
