import { useDeferredValue, useState } from "react";
import { filterOperations, INITIAL_FILTERS, type OperationFilters } from "./operationFilters";
import type { OperationsFeed } from "./useOperationsFeed";

const ROWS_AT_ONCE = 20;

/** The operations that the chosen filters let through, shown twenty by twenty. */
export function useOperationsList({ items, hasMore, loadingMore, loadMore }: OperationsFeed) {
  const [filters, setFilters] = useState(INITIAL_FILTERS);
  const [visibleCount, setVisibleCount] = useState(ROWS_AT_ONCE);
  // The chip and the typed letter show at once, the list follows.
  const matching = filterOperations(items, useDeferredValue(filters));
  const hasHiddenRows = visibleCount < matching.length;
  const showMoreRows = () => setVisibleCount((count) => count + ROWS_AT_ONCE);

  return {
    filters,
    changeFilters: (change: Partial<OperationFilters>) => {
      setFilters((current) => ({ ...current, ...change }));
      setVisibleCount(ROWS_AT_ONCE);
    },
    visible: matching.slice(0, visibleCount),
    hasOlder: hasHiddenRows || hasMore,
    showOlder: () => {
      if (hasHiddenRows) showMoreRows();
      else if (hasMore && !loadingMore) loadMore().then(showMoreRows, () => undefined);
    },
  };
}
