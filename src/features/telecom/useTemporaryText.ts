import { useEffect, useState } from "react";

/** A text that disappears after a time; empty if there is none. */
export function useTemporaryText<T extends string>(): [text: T | "", show: (text: T, forMs: number) => void] {
  const [shown, setShown] = useState<{ text: T; forMs: number } | null>(null);

  useEffect(() => {
    if (!shown) return undefined;
    const timer = setTimeout(() => setShown(null), shown.forMs);
    return () => clearTimeout(timer);
  }, [shown]);

  return [shown?.text ?? "", (text, forMs) => setShown({ text, forMs })];
}
