/*
 * Shows the filtered operations in a virtualised list, with search, filter chips and notices in
 * its header. Filters live in the list object and loading flags in the feed; this component only
 * reads them and sends changes back. While the first load runs with nothing stored, a spinner
 * replaces the whole tab. Afterwards the header stays in place even if no operation matches, so
 * the filters can still be changed.
 */
import { FlatList, StyleSheet, View } from "react-native";
import type { OperationRecord } from "../../../services/operations/ledger";
import {
  SearchBox,
  SV_SPACE,
  SVLoadMoreFooter,
  SVNotice,
  SVRefreshControl,
  SVSpinner,
  SVText,
  useSVTheme,
} from "../../../ui";
import { FilterRow } from "../FilterRow";
import { CATEGORY_FILTERS } from "../filters";
import { operationKey } from "./operationDisplay";
import { OPERATION_RANGE_FILTERS, OPERATION_STATUS_FILTERS } from "./operationFilters";
import { NoOperations } from "./NoOperations";
import { OperationRow } from "./OperationRow";
import { SearchEverything } from "./SearchEverything";
import type { OperationsFeed } from "./useOperationsFeed";
import type { useOperationsList } from "./useOperationsList";

interface OperationsTabProps {
  feed: OperationsFeed;
  /**
   * Its visible operations have already been filtered; nothing is filtered here.
   */
  list: ReturnType<typeof useOperationsList>;
  onRefresh: () => void;
  onOpen: (operation: OperationRecord) => void;
  onReread: (operation: OperationRecord) => void;
  /**
   * Empty if no status check is running, otherwise the operationKey of the operation being
   * checked.
   */
  rereadKey: string;
}

export function OperationsTab({ feed, list, onRefresh, onOpen, onReread, rereadKey }: OperationsTabProps) {
  // Operations that are already there are shown at once, even if the first load has not finished.
  if (feed.initialLoading && !feed.items.length) {
    return <LoadingOperations />;
  }

  // Made anew in each render on purpose of the list's own comparison: FlatList skips unchanged
  // props, so a stable function would leave the rows with an old rereadKey.
  const renderOperation = ({ item }: { item: OperationRecord }) => (
    <OperationRow operation={item} onOpen={onOpen} onReread={onReread} rereadKey={rereadKey} />
  );
  // Each control sends just its own field, such as { range: "all" }, and leaves the other filters
  // to changeFilters.
  const { filters, changeFilters } = list;
  // The header is passed as an element, not as an inline component, which would be a new type in
  // each render and make the search box lose its focus. Its warning appears only above visible
  // operations; for an empty list NoOperations explains the same state. During a refresh an empty
  // list shows the spinner, so it does not claim too early that nothing matches.
  return (
    <FlatList
      data={list.visible}
      keyExtractor={operationKey}
      renderItem={renderOperation}
      ListHeaderComponent={
        <View style={styles.header}>
          {feed.initialized || feed.initialLoading || !list.visible.length ? null : (
            <SVNotice
              tone="warning"
              text="قد تنقص هذه القائمة أحدث العمليات. تحقق من الاتصال ثم حدّث السجل."
            />
          )}
          <SearchBox
            text={filters.search}
            onChange={(search) => changeFilters({ search })}
            placeholder="رقم، خدمة أو مرجع عملية"
          />
          {filters.search ? <SearchEverything filters={filters} onChange={changeFilters} /> : null}
          <FilterRow
            layout="page"
            caption="الفترة"
            filters={OPERATION_RANGE_FILTERS}
            activeKey={filters.range}
            onChange={(range) => changeFilters({ range })}
          />
          <FilterRow
            layout="page"
            caption="الحالة"
            filters={OPERATION_STATUS_FILTERS}
            activeKey={filters.status}
            onChange={(status) => changeFilters({ status })}
          />
          <FilterRow
            layout="page"
            caption="التصنيف"
            filters={CATEGORY_FILTERS}
            activeKey={filters.category}
            onChange={(category) => changeFilters({ category })}
          />
        </View>
      }
      ListEmptyComponent={
        feed.refreshing ? (
          <LoadingOperations />
        ) : (
          <NoOperations feed={feed} list={list} onRefresh={onRefresh} />
        )
      }
      ListFooterComponent={
        <SVLoadMoreFooter
          label="تحميل 20 عملية أقدم"
          hasMore={list.hasOlder}
          loading={feed.loadingMore}
          onPress={list.showOlder}
        />
      }
      contentContainerStyle={styles.content}
      keyboardShouldPersistTaps="handled"
      refreshControl={<SVRefreshControl refreshing={feed.refreshing} onRefresh={onRefresh} />}
      initialNumToRender={10}
      maxToRenderPerBatch={3}
      updateCellsBatchingPeriod={40}
      windowSize={5}
      removeClippedSubviews
    />
  );
}

/**
 * Used both in place of the whole tab and as the empty content of the list.
 */
function LoadingOperations() {
  const { colors } = useSVTheme();
  return (
    <View style={styles.loading}>
      <SVSpinner color={colors.primary} />
      <SVText color="textMuted">جاري تحميل العمليات...</SVText>
    </View>
  );
}

const styles = StyleSheet.create({
  loading: { flex: 1, alignItems: "center", justifyContent: "center", gap: SV_SPACE[3] },
  header: { gap: SV_SPACE[3], paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE[4] },
  content: { paddingTop: SV_SPACE[3], paddingBottom: SV_SPACE[8] },
});
