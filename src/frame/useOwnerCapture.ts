import { useEffect, useRef } from "react";
import { captureOwner } from "../services/session/owner";

/**
 * For a screen's task that waits. Call the result when the task starts. The function that it returns is true while the
 * screen is mounted and the same user is signed in.
 */
export function useOwnerCapture(): () => () => boolean {
  const isMounted = useRef(false);
  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);

  return () => {
    const isSameOwner = captureOwner();
    return () => isMounted.current && isSameOwner();
  };
}
