type UncaughtErrorHandler = (error: unknown, isFatal: boolean) => void;

/** Handles errors of callbacks, timers and events until the returned function is called. */
export function onUncaughtError(handler: UncaughtErrorHandler): () => void {
  const handleError = (event: ErrorEvent) => {
    // The browser reports a layout that takes two rounds as an error, although nothing is wrong.
    if (event.message.startsWith("ResizeObserver loop")) return;
    handler(event.error ?? new Error(event.message), false);
  };
  window.addEventListener("error", handleError);
  return () => window.removeEventListener("error", handleError);
}
