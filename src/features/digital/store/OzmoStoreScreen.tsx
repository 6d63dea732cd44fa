/*
 * Frames the digital store: a top bar, two tabs, the body of the selected tab and the product
 * sheet over it. It creates the one store binding and hands it to all of them, so a choice made in
 * one shows in the others.
 */
import { StyleSheet } from "react-native";
import { useNavigationBackLayer, type ScreenProps } from "../../../frame/navigation";
import { useWorkUnderWay } from "../../../frame/useWorkUnderWay";
import { SV_SPACE, SVPage, type SVTab, SVTabs, SVTopBar } from "../../../ui";
import type { OzmoTab } from "./ordering/storeState";
import { useOzmoStore } from "./ordering/useOzmoStore";
import { OrdersTab } from "./OrdersTab";
import { ProductSheet } from "./ProductSheet";
import { ProductsTab } from "./ProductsTab";

const TABS: readonly SVTab<OzmoTab>[] = [
  { key: "services", label: "المنتجات" },
  { key: "orders", label: "طلباتي" },
];

/** Sells codes, subscriptions and other digital goods, and lists what was delivered. */
export function OzmoStoreScreen({ navigation }: ScreenProps) {
  // Held here and not in the tabs, because switching tabs unmounts the old body and would lose its
  // state.
  const store = useOzmoStore();
  const { tab, isSheetOpen, uncertain, categoryId, activeOrder, message } = store;
  // Until the agent has read the outcome, the sign-in doesn't replace it, even if the session has ended.
  const isOutcomeShown = tab === "orders" && (activeOrder !== null || message !== "");
  useWorkUnderWay(uncertain !== null || isOutcomeShown);
  // The layer is on only while a sheet or a category is open, so otherwise going back leaves the
  // screen.
  useNavigationBackLayer(navigation, store.back, isSheetOpen || categoryId !== "");
  const Tab = tab === "services" ? ProductsTab : OrdersTab;

  return (
    <SVPage safeBottom>
      <SVTopBar title="المنتجات الرقمية" onBack={navigation.goBack} />
      <SVTabs tabs={TABS} selected={tab} onSelect={store.setTab} style={styles.tabs} />
      <Tab store={store} />
      <ProductSheet store={store} />
    </SVPage>
  );
}

const styles = StyleSheet.create({ tabs: { marginHorizontal: SV_SPACE.page } });
