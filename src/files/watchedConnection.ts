import { watchSilence } from "../lib/watchSilence";

export type Connection = ReturnType<typeof openConnection>;

/**
 * One request of a transfer. Its signal aborts when the transfer's does, or when the connection has been silent for too
 * long. `patience` multiplies that time.
 */
export function openConnection(transfer: AbortSignal, patience: number) {
  const controller = new AbortController();
  const leave = () => controller.abort();
  let silence: ReturnType<typeof watchSilence> | undefined;
  transfer.addEventListener("abort", leave);
  if (transfer.aborted) leave();
  function stopWatching() {
    silence?.stop();
    silence = undefined;
  }
  return {
    signal: controller.signal,
    watch(deadAfterMs: number) {
      stopWatching();
      silence = watchSilence(deadAfterMs * patience, leave);
    },
    stopWatching,
    noteBytes: (bytes: number) => silence?.noteBytes(bytes),
    end() {
      stopWatching();
      transfer.removeEventListener("abort", leave);
    },
  };
}
