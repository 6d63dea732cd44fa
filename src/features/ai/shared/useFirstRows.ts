import { useState } from "react";

const STEP = 20;

/** The beginning of a long list; each press on "more" shows another piece. */
export function useFirstRows<Row>(rows: readonly Row[]) {
  const [count, setCount] = useState(STEP);
  return {
    shownRows: rows.slice(0, count),
    hasMore: rows.length > count,
    showMore: () => setCount(count + STEP),
  };
}
