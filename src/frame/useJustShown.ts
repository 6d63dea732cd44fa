import { useEffect, useState } from "react";

const READING_MS = 600;

/**
 * True for a moment after a price has come. Where one button asks for it and then pays, a second press that was meant
 * for the question must not pay what nobody has read. `priceId` is empty as long as there is none.
 */
export function useJustShown(priceId = ""): boolean {
  const [readId, setReadId] = useState(priceId);
  useEffect(() => {
    const timer = setTimeout(() => setReadId(priceId), READING_MS);
    return () => clearTimeout(timer);
  }, [priceId]);
  return priceId !== "" && priceId !== readId;
}
