/*
 * Shows one of two top-up views below a pair of tabs. The chosen tab is local state, and switching
 * unmounts the other view, so what that view held in its own state is lost.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import type { ScreenProps } from "../../../frame/navigation";
import { SV_SPACE, SVPage, SVTabs, SVTopBar, type SVTab } from "../../../ui";
import { GamesTopupView } from "./GamesTopupView";
import { SocialServicesView } from "./SocialServicesView";

type TabKey = "games" | "social";

/**
 * The screen shows the social view for any key but "games", so a third tab would need a branch of
 * its own.
 */
const TABS: readonly SVTab<TabKey>[] = [
  { key: "games", label: "الألعاب", icon: "game-controller-outline" },
  { key: "social", label: "الشات", icon: "chatbubbles-outline" },
];

/** Tops up games and chat apps for customers. */
export function DigitalServicesScreen({ navigation }: ScreenProps) {
  const [tab, setTab] = useState<TabKey>("games");
  return (
    <SVPage safeBottom>
      <SVTopBar title="الألعاب والشات" onBack={navigation.goBack} />
      <SVTabs tabs={TABS} selected={tab} onSelect={setTab} style={styles.tabs} />
      <View style={styles.view}>{tab === "games" ? <GamesTopupView /> : <SocialServicesView />}</View>
    </SVPage>
  );
}

const styles = StyleSheet.create({
  tabs: { marginHorizontal: SV_SPACE.page },
  view: { flex: 1 },
});
