import { useEffect, useRef } from "react";

/**
 * For replies that can overtake one another. Call the result when the work starts; the test it gives says whether the
 * screen still stands and nothing newer was started.
 */
export function useLatestOnly(): () => () => boolean {
  const latest = useRef(0);
  useEffect(
    () => () => {
      latest.current += 1;
    },
    [],
  );

  return () => {
    const ticket = ++latest.current;
    return () => ticket === latest.current;
  };
}
