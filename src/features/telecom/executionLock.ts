import { serialByKey } from "../../lib/serialQueue";
import { createStore } from "../../lib/store";
import { storage } from "../../platform/storage";

/** The switch that keeps this phone from executing telecom orders, on whichever screen and whoever is signed in. */

const STORAGE_KEY = "@sarvo_telecom_execution_locked_v1";

/** Null until it was read. */
export const executionLock = createStore<{ isLocked: boolean | null }>({ isLocked: null });

/** A storage that does not answer locks nothing. */
export async function isExecutionLocked(): Promise<boolean> {
  const held = () => executionLock.snapshot().isLocked;
  if (held() === null) {
    const stored = await storage.getItem(STORAGE_KEY).catch(() => null);
    // A switch made before the stored value arrived is the newer one.
    if (held() === null) executionLock.update({ isLocked: stored === "1" });
  }
  return held() === true;
}

/** Gives whether execution is locked now. */
export function toggleExecutionLock(): boolean {
  const isLocked = executionLock.snapshot().isLocked !== true;
  executionLock.update({ isLocked });
  serialByKey(STORAGE_KEY, () => storage.setItem(STORAGE_KEY, isLocked ? "1" : "0")).catch(() => undefined);
  return isLocked;
}
