/*
 * Lists the orders as cards. The feed supplies the items, the errors and the older pages, while
 * ordering carries out what is pressed on a card, so the tab has no state of its own. Whether
 * there are items decides the layout: with some, a header and a footer surround the cards, and
 * with none a single message or spinner takes their place.
 */
import { FlatList, StyleSheet, View } from "react-native";
import { SV_SPACE, SVLoadMoreFooter, SVNotice, SVRefreshControl, SVSpinner, useSVTheme } from "../../../ui";
import { formatSmmNumber } from "./formats";
import { CardGap, Empty, Section } from "./listParts";
import { OrderCard } from "./OrderCard";
import type { SmmOrdering } from "./ordering/useSmmOrdering";
import type { SmmOrdersFeed } from "./useSmmOrdersFeed";

interface OrdersTabProps {
  feed: SmmOrdersFeed;
  ordering: SmmOrdering;
  /**
   * Drives only the pull-down spinner; the first load and the older pages have their own flags in
   * the feed.
   */
  refreshing: boolean;
  onRefresh: () => void;
}

export function OrdersTab({ feed, ordering, refreshing, onRefresh }: OrdersTabProps) {
  const { colors } = useSVTheme();
  const { items, initialLoading, error } = feed;
  // An error with orders at hand is a warning above them, so they stay usable; without orders it
  // fills the list. Loading is tested before the error, and the message that there are no orders
  // comes last, when neither applies. Busy reaches the cards through renderItem, which is new on
  // each render, so the rows are drawn again when it changes. A rejected loadMore is caught here
  // so that it does not end as an unhandled rejection.
  return (
    <FlatList
      data={items}
      keyExtractor={({ id }) => String(id)}
      renderItem={({ item }) => (
        <OrderCard
          item={item}
          onOpen={ordering.openOrder}
          onRefresh={ordering.refreshOrder}
          onCancel={ordering.cancel}
          onRefill={ordering.refill}
          busy={ordering.busy}
        />
      )}
      ListHeaderComponent={
        items.length ? (
          <View style={styles.header}>
            <Section title="آخر الطلبات" meta={formatSmmNumber(items.length)} />
            {error ? <SVNotice tone="warning" title="تعذر تحديث الطلبات" text={error} /> : null}
          </View>
        ) : null
      }
      ListEmptyComponent={
        initialLoading ? (
          <SVSpinner label="جاري تحميل الطلبات" color={colors.primary} style={styles.loading} />
        ) : error ? (
          <Empty icon="cloud-offline-outline" title="تعذر تحميل الطلبات" subtitle={error} />
        ) : (
          <Empty icon="receipt-outline" title="لا توجد طلبات" />
        )
      }
      ListFooterComponent={
        items.length ? (
          <View style={styles.footer}>
            <SVLoadMoreFooter
              label="تحميل 20 طلبًا أقدم"
              loadingLabel="جاري تحميل طلبات أقدم…"
              hasMore={feed.hasMore}
              loading={feed.loadingMore}
              onPress={() => void feed.loadMore().catch(() => undefined)}
            />
          </View>
        ) : null
      }
      ItemSeparatorComponent={CardGap}
      contentContainerStyle={styles.content}
      refreshControl={<SVRefreshControl refreshing={refreshing} onRefresh={onRefresh} />}
    />
  );
}

/**
 * The content has no side padding, so the header brings its own.
 */
const styles = StyleSheet.create({
  header: { gap: SV_SPACE[3], paddingHorizontal: SV_SPACE.page, paddingBottom: SV_SPACE[3] },
  loading: { marginTop: SV_SPACE[10] },
  footer: { paddingTop: SV_SPACE[3] },
  content: { paddingTop: SV_SPACE[4], paddingBottom: SV_SPACE[8] },
});
