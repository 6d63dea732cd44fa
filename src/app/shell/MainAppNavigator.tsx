/*
 * Lays out the tabs, the dock, the update bar and the quick recharge sheet on top of each other.
 * The active tab comes from the parent: a press on the dock only reports the id through
 * `onTabChange`, and the new `activeTab` then shows the scene. The component itself remembers
 * which tabs were visited, whether the sheet is open and how high the update bar is. That height
 * moves the dock up and enlarges the padding below the scenes.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { AutoUpdateHomeBar } from "../../features/updates/apk/AutoUpdateHomeBar";
import type { ScreenProps } from "../../frame/navigation";
import { SV_SIZE, SV_SPACE, SVNavigationDock, useSVTheme } from "../../ui";
import { QuickRechargeSheet } from "../quickRechargeSheet";
import type { MainTabId } from "../navigation/routeStack";
import { PersistentTabScene } from "./PersistentTabScene";
import { MAIN_TABS } from "./tabs";

interface MainAppNavigatorProps extends ScreenProps {
  /**
   * Home if left out.
   */
  activeTab?: MainTabId;
  onTabChange?: (tabId: string) => void;
}

/** The shell of the signed-in app: four tabs that stay mounted once visited, the dock and its quick recharge. */
export default function MainAppNavigator(props: MainAppNavigatorProps) {
  const { colors } = useSVTheme();
  const { navigation, activeTab = "home", onTabChange } = props;
  const insets = useSafeAreaInsets();
  // Home is mounted from the start, even if another tab is shown first. It may be listed twice,
  // which does no harm, as the list is only searched.
  const [visited, setVisited] = useState<readonly MainTabId[]>(["home", activeTab]);
  /** Null until the quick sheet is opened for the first time; from then on it stays mounted. */
  const [isQuickSheetOpen, setIsQuickSheetOpen] = useState<boolean | null>(null);
  const [updateBarHeight, setUpdateBarHeight] = useState(0);
  // Setting state during rendering makes React render again before it shows anything, so the new
  // tab is there at once. The condition keeps this from looping.
  if (!visited.includes(activeTab)) setVisited([...visited, activeTab]);

  const isHome = activeTab === "home";
  const bottomInset = Math.max(SV_SPACE[2], insets.bottom);
  // The last height stays in the state when the bar goes away with the home tab, so it must count
  // only there.
  const offsetBottom = isHome ? updateBarHeight : 0;
  // The update bar below the dock already keeps clear of the phone's buttons.
  const dockInset = offsetBottom ? SV_SPACE[2] : bottomInset;
  // The scenes must end above the dock. At home with an update bar 56 high, the bottom padding is
  // the dock's height plus 56 plus twice `SV_SPACE[2]`; without a bar it is the dock's height plus
  // `bottomInset` plus `SV_SPACE[2]`.
  const contentInsets = {
    paddingTop: insets.top,
    paddingLeft: insets.left,
    paddingRight: insets.right,
    paddingBottom: SV_SIZE.navigation + dockInset + offsetBottom + SV_SPACE[2],
  };

  return (
    <View style={[styles.fill, { backgroundColor: colors.canvas }]}>
      <View style={[styles.fill, contentInsets]}>
        {MAIN_TABS.filter(({ id }) => visited.includes(id)).map(({ id, screen }) => (
          <PersistentTabScene key={id} active={id === activeTab} screen={screen} navigation={navigation} />
        ))}
      </View>
      {isHome && (
        <View style={styles.updateBar} pointerEvents="box-none">
          <AutoUpdateHomeBar bottomInset={bottomInset} onHeightChange={setUpdateBarHeight} />
        </View>
      )}
      <SVNavigationDock
        activeId={activeTab}
        items={MAIN_TABS}
        onSelect={(id) => {
          // A press on the tab that is already open is not reported.
          if (id !== activeTab) onTabChange?.(id);
        }}
        onPrimaryAction={() => setIsQuickSheetOpen(true)}
        primaryActionLabel="سريع"
        bottomInset={dockInset}
        offsetBottom={offsetBottom}
      />
      {isQuickSheetOpen !== null && (
        <QuickRechargeSheet visible={isQuickSheetOpen} onClose={() => setIsQuickSheetOpen(false)} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  updateBar: { position: "absolute", left: 0, right: 0, bottom: 0 },
});
