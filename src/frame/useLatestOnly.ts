import { useEffect, useState } from "react";
import { createLatestOnly } from "../lib/latestOnly";

/**
 * For replies that can overtake one another. Call the result when the work starts; the test it gives says whether the
 * screen still stands and nothing newer was started.
 */
export function useLatestOnly(): () => () => boolean {
  const [{ start }] = useState(createLatestOnly);
  useEffect(() => () => void start(), [start]);
  return start;
}
