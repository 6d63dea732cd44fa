/*
 * Shows two tabs, one for choosing and buying a number and one for the account's numbers. Both
 * tabs receive the same studio object, which holds their state and the selected tab, so what one
 * tab starts is still known after a switch to the other. On the orders tab, the top bar has a
 * button that forces a reload of the list, and a spinner replaces it while the list loads.
 */
import { StyleSheet } from "react-native";
import type { ScreenProps } from "../../../frame/navigation";
import { useWorkUnderWay } from "../../../frame/useWorkUnderWay";
import {
  SV_SPACE,
  SVIconButton,
  SVPage,
  SVSpinner,
  type SVTab,
  SVTabs,
  SVTopBar,
  useSVTheme,
} from "../../../ui";
import { VIRTUAL_NUMBERS_CATALOG } from "./catalog";
import { CreateTab } from "./CreateTab";
import { OrdersTab } from "./OrdersTab";
import { useVirtualNumberStudio, type StudioTab } from "./studio/useVirtualNumberStudio";

const TABS: readonly SVTab<StudioTab>[] = [
  { key: "create", label: "اختيار رقم" },
  { key: "orders", label: "أرقامي" },
];

/** Sells phone numbers that can receive one code from a chat, mail or social service. */
export function VirtualNumbersScreenV2({ navigation }: ScreenProps) {
  const { colors } = useSVTheme();
  const studio = useVirtualNumberStudio(VIRTUAL_NUMBERS_CATALOG);
  // An unread purchase only counts while the orders tab is selected, so both conditions have to
  // hold.
  useWorkUnderWay(studio.tab === "orders" && studio.isPurchaseUnread);
  const Tab = studio.tab === "create" ? CreateTab : OrdersTab;

  return (
    <SVPage safeBottom>
      <SVTopBar
        title="الأرقام الافتراضية"
        onBack={navigation.goBack}
        right={
          studio.tab === "create" ? null : studio.ordersLoading ? (
            <SVSpinner label="جاري التحديث" color={colors.primary} />
          ) : (
            <SVIconButton
              icon="refresh"
              label="تحديث طلباتي"
              onPress={() => void studio.loadOrders({ force: true })}
            />
          )
        }
      />
      <SVTabs tabs={TABS} selected={studio.tab} onSelect={studio.setTab} style={styles.tabs} />
      <Tab studio={studio} />
    </SVPage>
  );
}

const styles = StyleSheet.create({ tabs: { marginHorizontal: SV_SPACE.page } });
