import { createSingleFlight } from "../../../lib/singleFlight";

type Work<T = void> = () => Promise<T>;

/**
 * Lets one start or reset of the download run at a time. Every one of them raises the epoch, so that an answer about the
 * download before it can be told from a fresh one.
 */
export function createUpdateDownloadGate() {
  const shareQuery = createSingleFlight();
  let action: Promise<void> | null = null;
  let reset: Promise<void> | null = null;
  let epoch = 0;

  return {
    get busy() {
      return Boolean(action || reset);
    },
    get epoch() {
      return epoch;
    },
    invalidate() {
      epoch += 1;
    },

    /** While another start or a reset runs, the work is dropped and the caller waits for that one. */
    action(work: Work): Promise<void> {
      if (reset ?? action) return (reset ?? action) as Promise<void>;
      const started = Promise.resolve()
        .then(work)
        .finally(() => {
          if (action === started) action = null;
        });
      action = started;
      return started;
    },

    /** Waits for a running start, whatever comes of it. */
    reset(work: Work): Promise<void> {
      if (reset) return reset;
      epoch += 1;
      const started = (action ?? Promise.resolve())
        .catch(() => undefined)
        .then(work)
        .finally(() => {
          reset = null;
        });
      reset = started;
      return started;
    },

    /** One question a download at a time; who asks meanwhile gets the same answer. */
    query<T>(downloadId: string, work: Work<T>): Promise<T> {
      return shareQuery(downloadId, work);
    },
  };
}
