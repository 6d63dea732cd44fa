/** Runs one task at a time per key. Callers that ask meanwhile get the running task's result. */
export function createSingleFlight() {
  const running = new Map<string, Promise<unknown>>();

  function singleFlight<T>(key: string, task: () => Promise<T>): Promise<T> {
    const current = running.get(key);
    if (current) return current as Promise<T>;
    // The task starts in a microtask: `running` must have its key before the task can ask for the same key again.
    const flight = Promise.resolve()
      .then(task)
      .finally(() => running.delete(key));
    running.set(key, flight);
    return flight;
  }

  /** Resolves once the running task has ended, even if it failed. */
  async function hasEnded(key: string): Promise<void> {
    await running.get(key)?.catch(() => undefined);
  }
  return Object.assign(singleFlight, { hasEnded });
}
