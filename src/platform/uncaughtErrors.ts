type UncaughtErrorHandler = (error: unknown, isFatal: boolean) => void;

/** Takes the place of the app's global handler until the returned function gives it back. */
export function onUncaughtError(handler: UncaughtErrorHandler): () => void {
  const previous = ErrorUtils.getGlobalHandler();
  ErrorUtils.setGlobalHandler((error: unknown, isFatal) => handler(error, isFatal === true));
  return () => ErrorUtils.setGlobalHandler(previous);
}
