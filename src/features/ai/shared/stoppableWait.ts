/**
 * Waits for replies until the agent goes on to something else. A reply can take three minutes, and the next customer's
 * order must not wait for it.
 */
export function createStoppableWait() {
  const stops = new Set<() => void>();
  return {
    /** Resolves to null if the wait was stopped. */
    until<T>(reply: Promise<T>): Promise<T | null> {
      const stopped = new Promise<null>((resolve) => stops.add(() => resolve(null)));
      return Promise.race([reply, stopped]);
    },
    stop(): void {
      for (const stop of stops) stop();
      stops.clear();
    },
  };
}
