/*
 * Joins the catalogue, the orders and the ordering process into one screen with two tabs and a
 * sheet. The hooks hold the data, and the screen adds only the tab, the search text and the
 * refresh. A service or order chosen in a tab goes to ordering, which the sheet then draws, and
 * ordering can bring the orders tab forward through showOrders.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useApp } from "../../../frame/AppContext";
import { useNavigationBackLayer, type ScreenProps } from "../../../frame/navigation";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useWorkUnderWay } from "../../../frame/useWorkUnderWay";
import { getAccountScope } from "../../../services/session/accountScope";
import { SVPage } from "../../../ui";
import { useSmmOrdering } from "./ordering/useSmmOrdering";
import { OrdersTab } from "./OrdersTab";
import { ServicesTab } from "./ServicesTab";
import { OrderSheet } from "./sheet/SheetBody";
import { SmmWorkspaceHeader, type SmmTab } from "./SmmWorkspaceHeader";
import { ACTIVE_SMM_STATUSES } from "./status";
import { useSmmCatalog } from "./useSmmCatalog";
import { useSmmOrderPolling } from "./useSmmOrderPolling";
import { useSmmOrdersFeed } from "./useSmmOrdersFeed";

/** Sells followers, views and similar services for customers' pages, and follows the orders. */
export function SMMScreenV3({ navigation }: ScreenProps) {
  const { userInfo, syncUserInfo } = useApp();
  const scope = getAccountScope(userInfo);
  const [tab, setTab] = useState<SmmTab>("services");
  // Kept here because the services tab is unmounted while the orders are shown; the search would
  // otherwise be lost on the way back.
  const [searchText, setSearchText] = useState("");
  const [isRefreshing, runAlone] = useOneAtATime();
  const catalog = useSmmCatalog(userInfo);
  const feed = useSmmOrdersFeed(scope);
  // Needs the feed, so it comes after it, and shares its account scope.
  const ordering = useSmmOrdering({ scope, feed, showOrders: () => setTab("orders") }, userInfo?.region);

  // The shown order may have just been placed. The agent can read it before having to sign in again.
  useWorkUnderWay(ordering.order !== null);
  useNavigationBackLayer(navigation, ordering.back, ordering.isOpen);
  useSmmOrderPolling({
    enabled: ordering.isOpen,
    order: ordering.order,
    refreshOrder: ordering.refreshOrder,
  });

  // For presses on the tabs. When ordering itself shows the orders it calls setTab directly and
  // silences nothing.
  function showTab(shown: SmmTab): void {
    ordering.silenceRefreshes();
    setTab(shown);
  }

  const refresh = () =>
    void runAlone(async () => {
      // The calls are made before anything is awaited, so the loads run side by side.
      const loads = [catalog.refreshCatalog({ quiet: true }), feed.refresh({ quiet: true }), syncUserInfo()];
      // Each list shows its own error.
      await Promise.all(loads).catch(() => undefined);
    });

  const lists = { refreshing: isRefreshing, onRefresh: refresh };
  // The active count covers the orders loaded so far, not older ones still to be fetched. The
  // header also shows activity while the catalogue loads, whereas the lists' pull-down spinner
  // follows the refresh alone.
  return (
    <SVPage safeBottom>
      <SmmWorkspaceHeader
        tab={tab}
        onTab={showTab}
        activeCount={feed.items.filter(({ status }) => ACTIVE_SMM_STATUSES.has(status)).length}
        isRefreshing={isRefreshing || catalog.loading}
        onRefresh={refresh}
        onBack={navigation.goBack}
      />
      <View style={styles.list}>
        {tab === "services" ? (
          <ServicesTab
            {...lists}
            catalog={catalog}
            searchText={searchText}
            onSearch={setSearchText}
            onChoose={ordering.chooseService}
          />
        ) : (
          <OrdersTab {...lists} feed={feed} ordering={ordering} />
        )}
      </View>
      <OrderSheet category={catalog.selectedCategory} ordering={ordering} />
    </SVPage>
  );
}

/**
 * Gives the list the height that the header leaves.
 */
const styles = StyleSheet.create({ list: { flex: 1 } });
