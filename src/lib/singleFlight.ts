/** Runs one task a key at a time: who asks while it runs gets the running task's result. */
export function createSingleFlight() {
  const running = new Map<string, Promise<unknown>>();

  function singleFlight<T>(key: string, task: () => Promise<T>): Promise<T> {
    const current = running.get(key);
    if (current) return current as Promise<T>;
    // The task starts in a microtask, so that its key is held before its first step can ask for it again.
    const flight = Promise.resolve()
      .then(task)
      .finally(() => running.delete(key));
    running.set(key, flight);
    return flight;
  }

  /** Resolves once the task that runs now has ended, in whatever way. */
  async function hasEnded(key: string): Promise<void> {
    await running.get(key)?.catch(() => undefined);
  }
  return Object.assign(singleFlight, { hasEnded });
}
