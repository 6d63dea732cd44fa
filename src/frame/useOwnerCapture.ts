import { useEffect, useRef } from "react";
import { captureOwner } from "../services/session/owner";

/**
 * For a screen's work that waits. Call the result when the work starts; the test it gives says whether the screen
 * still stands and the same person is still signed in.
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
