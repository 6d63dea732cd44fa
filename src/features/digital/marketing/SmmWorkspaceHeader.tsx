/*
 * Draws the top bar and the two tabs above the lists. It keeps no state: the caller gives the
 * selected tab and hears of each press.
 */
import { StyleSheet } from "react-native";
import { SV_SPACE, SVIconButton, SVSpinner, type SVTab, SVTabs, SVTopBar, useSVTheme } from "../../../ui";
import { formatSmmNumber } from "./formats";

export type SmmTab = "services" | "orders";

interface SmmWorkspaceHeaderProps {
  tab: SmmTab;
  onTab: (tab: SmmTab) => void;
  /** The number of active orders. */
  activeCount: number;
  /**
   * Puts a spinner in the place of the refresh button, so no second refresh can be started from
   * here meanwhile.
   */
  isRefreshing: boolean;
  onRefresh: () => void;
  onBack: () => void;
}

export function SmmWorkspaceHeader(props: SmmWorkspaceHeaderProps) {
  const { tab, onTab, activeCount, isRefreshing, onRefresh, onBack } = props;
  const { primary } = useSVTheme().colors;
  // With 3 active orders the label gets a dot and the number; with 0 it stays bare. The selected
  // tab has the filled icon, the other the outlined one.
  const tabs: SVTab<SmmTab>[] = [
    { key: "services", label: "الخدمات", icon: tab === "services" ? "grid" : "grid-outline" },
    {
      key: "orders",
      label: activeCount > 0 ? `طلباتي · ${formatSmmNumber(activeCount)}` : "طلباتي",
      icon: tab === "orders" ? "receipt" : "receipt-outline",
    },
  ];
  return (
    <>
      <SVTopBar
        title="السوشيال ميديا"
        onBack={onBack}
        right={
          isRefreshing ? (
            <SVSpinner label="جاري التحديث" color={primary} />
          ) : (
            <SVIconButton icon="refresh" label="تحديث الخدمات والطلبات" onPress={onRefresh} />
          )
        }
      />
      <SVTabs tabs={tabs} selected={tab} onSelect={onTab} style={styles.tabs} />
    </>
  );
}

const styles = StyleSheet.create({ tabs: { marginHorizontal: SV_SPACE.page } });
