import { useEffect, useState } from "react";

/** The change per frame. */
const STEP = 0.1;

/** Follows `target`, a value between 0 and 1, in small steps, so that a control fades without flickering. */
export function useEased(target: number): number {
  const [value, setValue] = useState(target);
  useEffect(() => {
    if (value === target) return undefined;
    const next = value < target ? Math.min(value + STEP, target) : Math.max(value - STEP, target);
    const frame = requestAnimationFrame(() => setValue(next));
    return () => cancelAnimationFrame(frame);
  }, [value, target]);
  return value;
}
