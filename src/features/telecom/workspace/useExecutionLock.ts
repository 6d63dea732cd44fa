import { useEffect, useState } from "react";
import { serialByKey } from "../../../lib/serialQueue";
import { storage } from "../../../platform/storage";
import { usePassingText } from "../usePassingText";

const STORAGE_KEY = "@sarvo_telecom_execution_locked_v1";

/** The switch that keeps this phone from executing telecom orders, whoever is signed in. */
export function useExecutionLock() {
  const [locked, setLocked] = useState<boolean | null>(null);
  const [executionLockFeedback, showFeedback] = usePassingText<"locked" | "unlocked">();
  const executionLocked = locked === true;

  useEffect(() => {
    storage.getItem(STORAGE_KEY).then(
      // A switch made before the stored value arrived is the newer one.
      (stored) => setLocked((current) => current ?? stored === "1"),
      () => undefined,
    );
  }, []);

  function onToggleExecutionLock(): void {
    const isLocked = !executionLocked;
    setLocked(isLocked);
    showFeedback(isLocked ? "locked" : "unlocked", 900);
    serialByKey(STORAGE_KEY, () => storage.setItem(STORAGE_KEY, isLocked ? "1" : "0")).catch(() => undefined);
  }

  return { executionLocked, executionLockFeedback, onToggleExecutionLock };
}
