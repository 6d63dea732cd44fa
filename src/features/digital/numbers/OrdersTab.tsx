import { useRef } from "react";
import { ScrollView, StyleSheet } from "react-native";
import { SV_SPACE, SVSurface, SVText } from "../../../ui";
import { ActiveOrder } from "./ActiveOrder";
import { HistoryRow } from "./HistoryRow";
import type { VirtualNumberOrder } from "./order";
import { SectionHeader } from "./SectionHeader";
import { StudioNotice, studioStyles } from "./studioParts";
import type { VirtualNumberStudio } from "./studio/useVirtualNumberStudio";

const SHOWN = 8;

const NONE_LISTED = {
  waiting: "جاري تحميل طلباتك…",
  failed: "تعذر تحميل طلباتك. تحقق من الاتصال ثم حدّث القائمة.",
  known: "لا توجد طلبات",
};

export function OrdersTab({ isDarkMode, studio }: { isDarkMode: boolean; studio: VirtualNumberStudio }) {
  const { activeOrder, orders } = studio;
  const scrollView = useRef<ScrollView>(null);

  function show(order: VirtualNumberOrder): void {
    studio.setActiveOrder(order);
    scrollView.current?.scrollTo({ y: 0, animated: true });
  }

  return (
    <ScrollView ref={scrollView} contentContainerStyle={studioStyles.content}>
      <StudioNotice isDarkMode={isDarkMode} text={studio.notice} />
      {activeOrder ? (
        <ActiveOrder
          isDarkMode={isDarkMode}
          order={activeOrder}
          onRefresh={() => void studio.refreshOrder(activeOrder.id)}
          onCancel={studio.confirmCancel}
          refreshing={studio.refreshing}
          cancelling={studio.cancelling}
        />
      ) : null}
      <SectionHeader isDarkMode={isDarkMode} icon="time-outline" title="آخر الطلبات" />
      <SVSurface isDarkMode={isDarkMode} bordered>
        {orders.length ? (
          orders
            .slice(0, SHOWN)
            .map((order, index) => (
              <HistoryRow
                key={order.id || index}
                isDarkMode={isDarkMode}
                order={order}
                divider={index > 0}
                onPress={() => show(order)}
              />
            ))
        ) : (
          <SVText isDarkMode={isDarkMode} color="textMuted" align="center" style={styles.empty}>
            {NONE_LISTED[studio.ordersStatus]}
          </SVText>
        )}
      </SVSurface>
    </ScrollView>
  );
}

const styles = StyleSheet.create({ empty: { padding: SV_SPACE[5] } });
