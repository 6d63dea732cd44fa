/*
 * Composes the home tab from its sections and supplies them with data and navigation. User data
 * comes from the app context, while the banner, the latest operations and the balance's visibility
 * each come from a hook. Pulling down reloads the banner, the operations and the user together.
 * The sections don't navigate themselves: they get handlers made here.
 */
import { ScrollView, StyleSheet, View } from "react-native";
import { useApp } from "../../../frame/AppContext";
import type { RouteName, ScreenProps } from "../../../frame/navigation";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { formatNumber } from "../../../lib/numbers";
import { firstText, text } from "../../../lib/text";
import { dismissKeyboard } from "../../../platform/keyboard";
import { SV_SPACE, SVButton, SVPage, SVRefreshControl } from "../../../ui";
import { openExternalHttpUrl } from "../../../ui/externalAddress";
import { ManualUpdateStatus } from "../../updates/manual/ManualUpdateStatus";
import { OtaUpdateNotice } from "../../updates/ota/OtaUpdateNotice";
import { HomeAnnouncement } from "../announcement/HomeAnnouncement";
import { useHomeBanner } from "../announcement/useHomeBanner";
import { HomeActionRail } from "./HomeActionRail";
import { HomeActivity } from "./HomeActivity";
import { HomeBalanceStage } from "./HomeBalanceStage";
import { HomeExploreGateway } from "./HomeExploreGateway";
import { HomeHeader } from "./HomeHeader";
import { HomePrimaryTask } from "./HomePrimaryTask";
import { useBalanceVisibility } from "./useBalanceVisibility";
import { useLastOperations } from "./useLastOperations";

/** The first tab: the balance, the announcement, the main features and the latest operations. */
export function HomeScreen({ navigation }: ScreenProps) {
  // userInfo can be null, so the reads below use optional chaining and have fallbacks.
  const { toggleTheme, userInfo, syncUserInfo } = useApp();
  const [showBalance, toggleBalance] = useBalanceVisibility();
  const { banner, refresh: refreshBanner } = useHomeBanner();
  const operations = useLastOperations(userInfo);
  // isRefreshing drives the pull-down spinner, and runAlone wraps the reload that it stands for.
  const [isRefreshing, runAlone] = useOneAtATime();

  const refresh = () =>
    runAlone(async () => {
      // All three loads are started before any is awaited, so they run side by side and the wait
      // isn't the sum of the three.
      const loads = [refreshBanner(), operations.refresh(), syncUserInfo(true)];
      // A failure is swallowed here, so the refresh ends normally and the sections keep showing
      // what they have. Promise.all rejects on the first failure, so the wait can end while the
      // other loads are still running.
      await Promise.all(loads).catch(() => undefined);
    });
  // Returns a handler and does nothing until it is pressed: go("Games") is safe to call while
  // rendering. The keyboard and the drawer are closed first, so neither is left open over the next
  // screen.
  const go = (route: RouteName) => () => {
    dismissKeyboard();
    navigation.closeDrawer();
    navigation.navigate(route);
  };
  // Shared by the rail's log cell and the activity list's "show all" button, so both lead to the
  // same place.
  const openLog = go("سجل العمليات");
  // The notices and the header are outside the ScrollView and stay in place while the rest
  // scrolls. The greeting tries business_name, then businessName, then the app's name. The account
  // number falls back to unique_id when id is empty, and if both are, the balance section drops
  // its account row. Taps on buttons still work while the keyboard is open because of
  // keyboardShouldPersistTaps.
  return (
    <SVPage safeTop={false}>
      <View style={styles.notices}>
        {/* The gap between this view and the first notice keeps the notice off the top edge. */}
        <View />
        <ManualUpdateStatus />
        <OtaUpdateNotice />
      </View>
      <HomeHeader
        greeting={firstText(userInfo?.business_name, userInfo?.businessName) || "سارفو"}
        onMenu={navigation.openDrawer}
        onToggleTheme={toggleTheme}
      />
      <ScrollView
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        showsVerticalScrollIndicator={false}
        refreshControl={<SVRefreshControl refreshing={isRefreshing} onRefresh={refresh} />}
        contentContainerStyle={styles.content}
      >
        <HomeBalanceStage
          showBalance={showBalance}
          balance={formatNumber(userInfo?.balance, 2)}
          accountId={text(userInfo?.id || userInfo?.unique_id)}
          onToggleBalance={toggleBalance}
        />
        <View style={styles.actions}>
          <SVButton
            compact
            variant="secondary"
            icon="swap-horizontal-outline"
            title="تحويل لعميل"
            onPress={go("CustomerTransfer")}
            style={styles.action}
          />
          <SVButton
            compact
            icon="add-circle-outline"
            title="اشحن رصيدك"
            onPress={go("WalletFunding")}
            style={styles.action}
          />
        </View>
        <HomeActionRail
          onSocial={go("SMM")}
          onGames={go("Games")}
          onCrypto={go("Crypto")}
          onActivity={openLog}
        />
        <HomePrimaryTask onPress={go("الاتصالات")} onMusic={go("AI_MUSIC_COVER")} />
        <HomeActivity
          items={operations.items}
          isLoading={operations.isLoading}
          isKnown={operations.isKnown}
          onOpenAll={openLog}
        />
        <HomeExploreGateway onPress={go("الخدمات")} />
        <HomeAnnouncement
          banner={banner}
          onPress={() => void openExternalHttpUrl(banner.link).catch(() => undefined)}
        />
      </ScrollView>
    </SVPage>
  );
}

/**
 * The two action buttons share the row equally through flex: 1. With row-reverse, the first one
 * written is placed at the opposite end of the row.
 */
const styles = StyleSheet.create({
  notices: { gap: SV_SPACE[2], marginHorizontal: SV_SPACE.page },
  content: { gap: SV_SPACE[4], paddingHorizontal: SV_SPACE.page, paddingTop: SV_SPACE[1], paddingBottom: 96 },
  actions: { flexDirection: "row-reverse", gap: SV_SPACE[3] },
  action: { flex: 1 },
});
