import { useState } from "react";

const STEP = 20;

/** The first rows of a long list. Each press on "more" shows the next ones. */
export function useFirstRows<Row>(rows: readonly Row[]) {
  const [count, setCount] = useState(STEP);
  return {
    shownRows: rows.slice(0, count),
    hasMore: rows.length > count,
    showMore: () => setCount(count + STEP),
  };
}
