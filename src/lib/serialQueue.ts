/** Runs tasks one after another in the order of the calls. Only the caller of a failed task gets its error. */
export function createSerialQueue() {
  let tail: Promise<unknown> = Promise.resolve();

  return function enqueue<T>(task: () => Promise<T>): Promise<T> {
    const result = tail.then(task, task);
    tail = result.catch(() => undefined);
    return result;
  };
}

const queues = new Map<string, ReturnType<typeof createSerialQueue>>();

/** One app-wide queue per key, for reading, changing and writing back one stored record. */
export function serialByKey<T>(key: string, task: () => Promise<T>): Promise<T> {
  let enqueue = queues.get(key);
  if (!enqueue) {
    enqueue = createSerialQueue();
    queues.set(key, enqueue);
  }
  return enqueue(task);
}
