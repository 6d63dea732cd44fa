import { FlatList, StyleSheet, View } from "react-native";
import { getSVTheme, row, SV_SPACE, SVButton, SVEmptyState, SVNotice, SVSpinner, SVText } from "../../../ui";
import { Order } from "./Order";
import type { OzmoStoreBinding } from "./ordering/useOzmoStore";
import { StoreNotice } from "./StoreNotice";

export function OrdersTab({ isDarkMode, store }: { isDarkMode: boolean; store: OzmoStoreBinding }) {
  const { orders, activeOrder, busy, historyBusy, isHistoryRead, historyProblem, historyCursor } = store;
  return (
    <FlatList
      data={orders}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <Order
          isDarkMode={isDarkMode}
          order={item}
          shownId={activeOrder?.id}
          onToggle={store.toggleOrder}
          onInspect={store.inspect}
          isBusy={busy !== ""}
        />
      )}
      ListHeaderComponent={
        <View style={styles.header}>
          <StoreNotice isDarkMode={isDarkMode} store={store} />
          <View style={styles.heading}>
            <SVText isDarkMode={isDarkMode} type="section" role="heading">
              طلباتي
            </SVText>
            <SVButton
              isDarkMode={isDarkMode}
              compact
              variant="ghost"
              icon="refresh"
              title="تحديث"
              loading={historyBusy}
              onPress={() => void store.reloadHistory()}
            />
          </View>
          {historyProblem ? <SVNotice isDarkMode={isDarkMode} tone="warning" text={historyProblem} /> : null}
        </View>
      }
      ListEmptyComponent={
        historyBusy ? (
          <SVSpinner
            label="جاري تحميل الطلبات"
            color={getSVTheme(isDarkMode).colors.primary}
            style={styles.loading}
          />
        ) : isHistoryRead && !historyProblem ? (
          <SVEmptyState isDarkMode={isDarkMode} icon="receipt-outline" title="لا توجد طلبات بعد." />
        ) : null
      }
      ListFooterComponent={
        historyCursor ? (
          <SVButton
            isDarkMode={isDarkMode}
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
