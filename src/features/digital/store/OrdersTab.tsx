/*
 * Lists the buyer's orders, with the store notice and a refresh button above them and a button for
 * older ones below. The tab keeps no order state of its own: everything it draws is read from the
 * store binding, and each tap goes back to a function of that binding. A new result therefore
 * shows up through a fresh render, not through a return value.
 */
import { FlatList, StyleSheet, View } from "react-native";
import { row, SV_SPACE, SVButton, SVEmptyState, SVNotice, SVSpinner, SVText, useSVTheme } from "../../../ui";
import { Order } from "./Order";
import type { OzmoStoreBinding } from "./ordering/useOzmoStore";
import { StoreNotice } from "./StoreNotice";

export function OrdersTab({ store }: { store: OzmoStoreBinding }) {
  const { colors } = useSVTheme();
  // Two separate flags: `busy` is an empty string at rest and any other value marks the rows as
  // busy, while `historyBusy` only drives the reload buttons and the spinner.
  const { orders, activeOrder, busy, historyBusy, isHistoryRead, historyProblem, historyCursor } = store;
  // An empty list has three looks. It shows a spinner while loading, the "no orders" text only
  // once the history was read without a problem, and otherwise nothing, as the header already
  // carries the problem.
  return (
    <FlatList
      data={orders}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <Order
          order={item}
          shownId={activeOrder?.id}
          onToggle={store.toggleOrder}
          onInspect={store.inspect}
          isBusy={busy !== ""}
        />
      )}
      ListHeaderComponent={
        <View style={styles.header}>
          <StoreNotice store={store} />
          <View style={styles.heading}>
            <SVText type="section" role="heading">
              طلباتي
            </SVText>
            <SVButton
              compact
              variant="ghost"
              icon="refresh"
              title="تحديث"
              loading={historyBusy}
              onPress={() => void store.reloadHistory()}
            />
          </View>
          {historyProblem ? <SVNotice tone="warning" text={historyProblem} /> : null}
        </View>
      }
      ListEmptyComponent={
        historyBusy ? (
          <SVSpinner label="جاري تحميل الطلبات" color={colors.primary} style={styles.loading} />
        ) : isHistoryRead && !historyProblem ? (
          <SVEmptyState icon="receipt-outline" title="لا توجد طلبات بعد." />
        ) : null
      }
      ListFooterComponent={
        historyCursor ? (
          <SVButton
            compact
            variant="secondary"
            title="عرض الأقدم"
            loading={historyBusy}
            onPress={() => void store.reloadHistory({ more: true })}
          />
        ) : null
      }
      contentContainerStyle={styles.content}
    />
  );
}

const styles = StyleSheet.create({
  content: { gap: SV_SPACE[2], padding: SV_SPACE.page, paddingTop: SV_SPACE[3], paddingBottom: SV_SPACE[8] },
  header: { gap: SV_SPACE[2] },
  heading: { ...row, justifyContent: "space-between" },
  loading: { marginVertical: SV_SPACE[10] },
});
