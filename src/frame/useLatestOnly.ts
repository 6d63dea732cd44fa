import { useEffect, useState } from "react";
import { createLatestOnly } from "../lib/latestOnly";

/**
 * For replies that can arrive out of order. Call the result when a task starts. The function that it returns is true
 * while the screen is mounted and no newer task was started.
 */
export function useLatestOnly(): () => () => boolean {
  const [{ start }] = useState(createLatestOnly);
  useEffect(() => () => void start(), [start]);
  return start;
}
