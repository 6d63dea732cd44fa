import { useEffect } from "react";
import { beginWork } from "../services/workUnderWay";

/**
 * Delays a sign-out or an update of the app. Set `isActive` while an order of this screen runs, and until its outcome
 * was read.
 */
export function useWorkUnderWay(isActive: boolean): void {
  useEffect(() => (isActive ? beginWork() : undefined), [isActive]);
}
