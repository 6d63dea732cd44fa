type UncaughtErrorHandler = (error: unknown, isFatal: boolean) => void;

/** Replaces the app's global error handler until the returned function is called. */
export function onUncaughtError(handler: UncaughtErrorHandler): () => void {
  const previous = ErrorUtils.getGlobalHandler();
  ErrorUtils.setGlobalHandler((error: unknown, isFatal) => handler(error, isFatal === true));
  return () => ErrorUtils.setGlobalHandler(previous);
}
