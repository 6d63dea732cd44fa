/*
 * Chooses between two explanations for an empty list: the log has not been updated from the
 * server, or the search found nothing in what is loaded.
 */
import { bidiLtr } from "../../../lib/display";
import { SVButton, SVEmptyState } from "../../../ui";
import { formatDateTime } from "../formats";
import { SearchEverything } from "./SearchEverything";
import type { OperationsFeed } from "./useOperationsFeed";
import type { useOperationsList } from "./useOperationsList";

interface NoOperationsProps {
  feed: OperationsFeed;
  list: ReturnType<typeof useOperationsList>;
  onRefresh: () => void;
}

/**
 * Shown if the list is empty, and says why. An agent who checks a payment must not take a missing operation for one
 * that was never made.
 */
export function NoOperations({ feed, list, onRefresh }: NoOperationsProps) {
  // Tested first, because without an updated log "no matching operations" would be a false answer.
  // This case offers a retry instead of a wider search.
  if (!feed.initialized && !feed.initialLoading) {
    return (
      <SVEmptyState
        icon="cloud-offline-outline"
        title="لم يُحدَّث السجل بعد"
        description="ربما نُفّذت العملية ولم تظهر هنا بعد. تحقق من الاتصال ثم حدّث السجل."
      >
        <SVButton title="إعادة المحاولة" loading={feed.refreshing} onPress={onRefresh} />
      </SVEmptyState>
    );
  }
  // If searchedUntil is set, older operations remain unsearched, so the text names the time
  // reached. The wider search is offered here only without search text; with text, the list header
  // already offers it.
  const { filters, changeFilters, searchedUntil } = list;
  return (
    <SVEmptyState
      icon="receipt-outline"
      title={searchedUntil ? "لم يكتمل البحث" : "لا توجد عمليات مطابقة"}
      description={
        searchedUntil
          ? `لا نتائج منذ ${bidiLtr(formatDateTime(searchedUntil))}. حمّل عمليات أقدم لمتابعة البحث.`
          : "لا توجد نتائج ضمن الفلاتر الحالية."
      }
    >
      {filters.search ? null : <SearchEverything filters={filters} onChange={changeFilters} />}
    </SVEmptyState>
  );
}
