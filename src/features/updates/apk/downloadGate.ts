import { createSingleFlight } from "../../../lib/singleFlight";

type Work<T = void> = () => Promise<T>;

/**
 * Runs one start or reset of the download at a time. Each of them raises the epoch, so that a late reply about the
 * earlier download can be recognised.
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

    /** If another start or a reset is running, the work is dropped and the caller waits for the running one. */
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

    /** Runs after a running start, even if that fails. */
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

    /** Runs one query at a time per download. Callers that ask meanwhile get the same reply. */
    query<T>(downloadId: string, work: Work<T>): Promise<T> {
      return shareQuery(downloadId, work);
    },
  };
}
