import { useEffect, useSyncExternalStore } from "react";
import { executionLock, isExecutionLocked, toggleExecutionLock } from "../executionLock";
import { usePassingText } from "../usePassingText";

const FEEDBACK_MS = 900;

/** The execution lock as the workspace shows and switches it. */
export function useExecutionLock() {
  const { isLocked } = useSyncExternalStore(executionLock.subscribe, executionLock.snapshot);
  const [executionLockFeedback, showFeedback] = usePassingText<"locked" | "unlocked">();
  useEffect(() => void isExecutionLocked(), []);

  return {
    executionLocked: isLocked === true,
    executionLockFeedback,
    onToggleExecutionLock: () => showFeedback(toggleExecutionLock() ? "locked" : "unlocked", FEEDBACK_MS),
  };
}
