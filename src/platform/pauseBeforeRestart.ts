import { waitAtMost } from "../lib/waitAtMost";
import type { KeyValueStore } from "./storageTypes";

const LIMIT_MS = 3000;
/** The bundle has ended by then, unless the restart has failed. */
const RESTART_MS = 10_000;

/**
 * Call it before the bundle restarts. Waits until the storage has finished, and lets nothing new begin. expo-sqlite doesn't
 * close the connection: if the restart broke off a read or a write, its lock would prevent all later writes until the app's
 * process ends. Call the returned function if the app doesn't restart.
 */
export async function pauseBeforeRestart(storage: Pick<KeyValueStore, "pause">): Promise<() => void> {
  const pausing = storage.pause();
  const resume = () => void pausing.then((end) => end());
  setTimeout(resume, RESTART_MS);
  await waitAtMost(LIMIT_MS, pausing);
  return resume;
}
