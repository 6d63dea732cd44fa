/*
 * Lays out the signed-in app in three layers, all derived from the route stack and the drawer
 * state that `AppNavigator` passes down. The top route's entry in `SCREENS_CONFIG` decides whether
 * the tabs are in front or another screen covers them. Presses go back to the router, whose store
 * then brings new props.
 */
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { ScreenShownContext } from "../../frame/screenInFront";
import { followDrawing } from "../../platform/drawing";
import type { UserInfo } from "../../services/account/userInfo";
import { useSVTheme } from "../../ui";
import { noteScreenChange } from "../../ui/justShown";
import { loadRemainingScreens } from "../lazyScreen";
import { DRAWER_ITEMS, SCREENS_CONFIG } from "../screens";
import { layerProps } from "../shell/layerProps";
import MainAppNavigator from "../shell/MainAppNavigator";
import PremiumDrawer from "../shell/PremiumDrawer";
import type { createAppNavigation } from "./appNavigation";
import { currentRoute, type RouteStack } from "./routeStack";

interface SignedInShellProps {
  router: ReturnType<typeof createAppNavigation>;
  stack: RouteStack;
  isDrawerOpen: boolean;
  userInfo: UserInfo | null;
  onSignOut: () => void;
}

/** The shell with the tabs, above it the screen of any other route, and the drawer on top. */
export function SignedInShell({ router, stack, isDrawerOpen, userInfo, onSignOut }: SignedInShellProps) {
  const { navigation } = router;
  const route = currentRoute(stack);
  const entry = SCREENS_CONFIG[route];
  const isTab = Boolean(entry?.tabId);
  // The newest tab in the stack stays active under other screens: ids such as "home", "settings",
  // undefined give "settings". The fallback is needed when no route in the stack is a tab, as a
  // full stack loses its oldest routes, home included.
  const activeTab = stack.map((name) => SCREENS_CONFIG[name]?.tabId).findLast(Boolean) ?? "home";
  const Screen = entry?.component;
  const { colors } = useSVTheme();

  useEffect(followDrawing, []);
  // Runs again after an unlock, since `AppNavigator` swaps this whole shell for the lock screen.
  useEffect(() => {
    void loadRemainingScreens();
  }, []);

  // A new screen or drawer may appear under a finger that aimed at something else.
  useEffect(noteScreenChange, [route, isDrawerOpen]);

  // The tabs stay mounted under a covering screen, so they keep their state. The `key` makes React
  // mount a new screen when the route changes, even if two routes share one component.
  return (
    <>
      <View {...layerProps(isTab)} style={styles.fill}>
        <ScreenShownContext value={isTab}>
          <MainAppNavigator navigation={navigation} activeTab={activeTab} onTabChange={router.pickTab} />
        </ScreenShownContext>
      </View>
      {!isTab && Screen && (
        <View style={[StyleSheet.absoluteFill, { backgroundColor: colors.canvas }]}>
          <Screen key={route} navigation={navigation} />
        </View>
      )}
      <PremiumDrawer
        visible={isDrawerOpen}
        onClose={navigation.closeDrawer}
        userInfo={userInfo}
        currentRoute={route}
        menuItems={DRAWER_ITEMS}
        onNavigate={navigation.navigate}
        onLogout={onSignOut}
      />
    </>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
