import { useEffect, useState } from "react";
import { onReducedMotionChange, prefersReducedMotion } from "../../../platform/motion";

/** Nothing moves until the phone has said that it may. */
export function useReducedMotion(): boolean {
  const [isReduced, setReduced] = useState(true);
  useEffect(() => {
    let isWanted = true;
    prefersReducedMotion().then(
      (prefers) => {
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
