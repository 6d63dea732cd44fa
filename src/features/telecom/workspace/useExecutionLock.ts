import { useEffect, useState } from "react";
import { serialByKey } from "../../../lib/serialQueue";
import { storage } from "../../../platform/storage";
import { useTemporaryText } from "../useTemporaryText";

const STORAGE_KEY = "@sarvo_telecom_execution_locked_v1";
const FEEDBACK_MS = 900;

/** The switch that blocks the workspace's orders, for every account on this phone. The quick sale ignores it. */
export function useExecutionLock() {
  const [isLocked, setLocked] = useState<boolean | null>(null);
  const [executionLockFeedback, showFeedback] = useTemporaryText<"locked" | "unlocked">();
  const executionLocked = isLocked === true;

  useEffect(() => {
    storage.getItem(STORAGE_KEY).then(
      // If the agent has already used the switch, the stored value is outdated.
      (stored) => setLocked((current) => current ?? stored === "1"),
      () => undefined,
    );
  }, []);

  function onToggleExecutionLock(): void {
    const next = !executionLocked;
    setLocked(next);
    showFeedback(next ? "locked" : "unlocked", FEEDBACK_MS);
    serialByKey(STORAGE_KEY, () => storage.setItem(STORAGE_KEY, next ? "1" : "0")).catch(() => undefined);
  }

  return { executionLocked, executionLockFeedback, onToggleExecutionLock };
}
