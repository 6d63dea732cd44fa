/*
 * Combines one initial query with a subscription to later changes, and ends both on unmount.
 */
import { useEffect, useState } from "react";
import { onReducedMotionChange, prefersReducedMotion } from "../../../platform/motion";

/** True until the phone has reported that animations are allowed. */
export function useReducedMotion(): boolean {
  const [isReduced, setReduced] = useState(true);
  useEffect(() => {
    let isWanted = true;
    prefersReducedMotion().then(
      (prefers) => {
        // An answer that arrives after unmounting is ignored. If the query fails, the value stays
        // true.
        if (isWanted) setReduced(prefers);
      },
      () => undefined,
    );
    const stop = onReducedMotionChange(setReduced);
    return () => {
      isWanted = false;
      stop();
    };
  }, []);
  return isReduced;
}
