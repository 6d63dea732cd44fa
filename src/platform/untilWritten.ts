import { waitAtMost } from "../lib/waitAtMost";
import type { KeyValueStore } from "./storageTypes";

const LIMIT_MS = 3000;

/**
 * Waits until everything that was stored before is written, as a read takes its turn behind the writes. Call it before
 * the bundle restarts: expo-sqlite doesn't close a connection that is writing, whose lock would then prevent all later
 * writes until the app's process ends.
 */
export async function untilWritten(storage: Pick<KeyValueStore, "getItem">): Promise<void> {
  await waitAtMost(LIMIT_MS, storage.getItem(""));
}
