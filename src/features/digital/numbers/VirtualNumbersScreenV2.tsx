import { StyleSheet } from "react-native";
import { useApp } from "../../../frame/AppContext";
import type { ScreenProps } from "../../../frame/navigation";
import { useWorkUnderWay } from "../../../frame/useWorkUnderWay";
import {
  getSVTheme,
  SV_SPACE,
  SVIconButton,
  SVPage,
  SVSpinner,
  type SVTab,
  SVTabs,
  SVTopBar,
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
export function VirtualNumbersScreenV2({ navigation }: Pick<ScreenProps, "navigation">) {
  const { isDarkMode } = useApp();
  const studio = useVirtualNumberStudio(VIRTUAL_NUMBERS_CATALOG);
  useWorkUnderWay(studio.tab === "orders" && studio.isPurchaseUnread);
  const Tab = studio.tab === "create" ? CreateTab : OrdersTab;

  return (
    <SVPage isDarkMode={isDarkMode} safeBottom>
      <SVTopBar
        isDarkMode={isDarkMode}
        title="الأرقام الافتراضية"
        onBack={navigation.goBack}
        right={
          studio.tab === "create" ? null : studio.ordersLoading ? (
            <SVSpinner label="جاري التحديث" color={getSVTheme(isDarkMode).colors.primary} />
          ) : (
            <SVIconButton
              isDarkMode={isDarkMode}
              icon="refresh"
              label="تحديث طلباتي"
              onPress={() => void studio.loadOrders({ force: true })}
            />
          )
        }
      />
      <SVTabs
        isDarkMode={isDarkMode}
        tabs={TABS}
        selected={studio.tab}
        onSelect={studio.setTab}
        style={styles.tabs}
      />
      <Tab isDarkMode={isDarkMode} studio={studio} />
    </SVPage>
  );
}

const styles = StyleSheet.create({ tabs: { marginHorizontal: SV_SPACE.page } });
