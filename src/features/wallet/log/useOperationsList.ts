import { useDeferredValue, useState } from "react";
import { filterOperations, INITIAL_FILTERS, rangeStart, type OperationFilters } from "./operationFilters";
import type { OperationsFeed } from "./useOperationsFeed";
import { useToday } from "./useToday";

const ROWS_AT_ONCE = 20;
/** The pages that one press searches at most for an operation that passes the filters. */
const MAX_PAGES = 5;

/** The operations that pass the filters, shown 20 at a time. */
export function useOperationsList({ items, hasMore, loadingMore, loadMore }: OperationsFeed) {
  const [filters, setFilters] = useState(INITIAL_FILTERS);
  const [visibleCount, setVisibleCount] = useState(ROWS_AT_ONCE);
  // The chip or the typed letter is shown at once, the filtered list may follow later.
  const today = useToday();
  const matching = filterOperations(items, useDeferredValue(filters), today);
  const hasHiddenRows = visibleCount < matching.length;
  // The list is sorted newest first: if its last operation is older than the period, all that follow are, too.
  const mayHoldOlder = (held: OperationsFeed["items"]) =>
    (held.at(-1)?.timestamp ?? Infinity) >= rangeStart(filters.range, today);
  const mayFindOlder = hasMore && mayHoldOlder(items);
  const showMoreRows = () => setVisibleCount((count) => count + ROWS_AT_ONCE);

  async function findOlder(): Promise<void> {
    for (let page = 0; page < MAX_PAGES; page += 1) {
      const held = await loadMore(filters.search.trim() !== "");
      const isFound = filterOperations(held.items, filters, today).length > matching.length;
      if (isFound || !held.hasMore || !mayHoldOlder(held.items)) break;
    }
    showMoreRows();
  }

  return {
    filters,
    changeFilters: (change: Partial<OperationFilters>) => {
      setFilters((current) => ({ ...current, ...change }));
      setVisibleCount(ROWS_AT_ONCE);
    },
    visible: matching.slice(0, visibleCount),
    hasOlder: hasHiddenRows || mayFindOlder,
    /** The time of the oldest operation searched so far, if there are older ones to search. */
    searchedUntil: mayFindOlder ? items.at(-1)?.timestamp : undefined,
    showOlder: () => {
      if (hasHiddenRows) showMoreRows();
      else if (mayFindOlder && !loadingMore) findOlder().catch(() => undefined);
    },
  };
}
