/*
 * Shows the bought numbers in a list, with the open order's card in the list's header. A press on
 * a row makes that order the studio's active one, and the card then appears from the new state.
 * The studio owns the orders, the active order and the lists of ids that are refreshing,
 * cancelling or no longer watched; this component only looks up ids in them.
 */
import { useRef } from "react";
import { FlatList, StyleSheet, View } from "react-native";
import { SV_SPACE, SVNotice, SVText } from "../../../ui";
import { ActiveOrder } from "./ActiveOrder";
import { HistoryRow } from "./HistoryRow";
import { awaitsCode, type VirtualNumberOrder } from "./order";
import { SectionHeader } from "./SectionHeader";
import { PurchaseNotice, studioStyles } from "./studioParts";
import type { VirtualNumberStudio } from "./studio/useVirtualNumberStudio";

/**
 * Keyed by the values of `ordersStatus`, which index it directly. A new status needs a text here,
 * or the empty list would say nothing.
 */
const NONE_LISTED = {
  waiting: "جاري تحميل طلباتك…",
  failed: "تعذر تحميل طلباتك. تحقق من الاتصال ثم حدّث القائمة.",
  known: "لا توجد طلبات",
};

export function OrdersTab({ studio }: { studio: VirtualNumberStudio }) {
  const { activeOrder, orders, ordersStatus, unwatchedIds } = studio;
  const list = useRef<FlatList<VirtualNumberOrder>>(null);

  /** A code that the app no longer checks for by itself. */
  const isLeftToAgent = (order: VirtualNumberOrder) => unwatchedIds.includes(order.id) && awaitsCode(order);

  // A row that the app still watches only opens its card; one that is left to the agent is also
  // refreshed at once. The card is in the header, so offset 0 brings it into view, and the
  // optional call covers a list that is gone after 90 ms.
  function show(order: VirtualNumberOrder): void {
    studio.setActiveOrder(order);
    if (isLeftToAgent(order)) void studio.refreshOrder(order.id);
    // Waits for the layout of the card.
    setTimeout(() => list.current?.scrollToOffset({ offset: 0, animated: true }), 90);
  }

  // `renderItem` reads the active order and the unwatched ids, which aren't part of `data`. If it
  // were made stable, the list would need them as `extraData` to redraw its rows. A failed load is
  // told in one place: by the notice when older rows are listed, and otherwise by the text for an
  // empty list.
  return (
    <FlatList
      ref={list}
      data={orders}
      keyExtractor={({ id }, index) => id || String(index)}
      renderItem={({ item }) => (
        <HistoryRow
          order={item}
          shownId={activeOrder?.id}
          isLeftToAgent={isLeftToAgent(item)}
          onPress={show}
        />
      )}
      ListHeaderComponent={
        <View style={styles.header}>
          <PurchaseNotice text={studio.notice} />
          {activeOrder ? (
            <ActiveOrder
              order={activeOrder}
              isWatchOver={unwatchedIds.includes(activeOrder.id)}
              onRefresh={() => void studio.refreshOrder(activeOrder.id)}
              onCancel={studio.confirmCancel}
              refreshing={studio.refreshingIds.includes(activeOrder.id)}
              cancelling={studio.cancellingIds.includes(activeOrder.id)}
            />
          ) : null}
          <SectionHeader icon="time-outline" title="آخر الطلبات" />
          {orders.length && ordersStatus === "failed" ? (
            <SVNotice
              tone="warning"
              text="تعذر تحديث القائمة، وقد ينقصها أحدث طلباتك. تحقق من الاتصال ثم حدّثها."
            />
          ) : null}
        </View>
      }
      ListEmptyComponent={
        <SVText color="textMuted" align="center" style={styles.empty}>
          {NONE_LISTED[ordersStatus]}
        </SVText>
      }
      contentContainerStyle={[studioStyles.content, styles.list]}
    />
  );
}

const styles = StyleSheet.create({
  header: { gap: SV_SPACE[3], marginBottom: SV_SPACE[1] },
  list: { gap: SV_SPACE[2] },
  empty: { padding: SV_SPACE[5] },
});
