import { Suspense, useEffect, useState, useSyncExternalStore } from "react";
import { View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { useApp } from "../../frame/AppContext";
import { onHardwareBack } from "../../platform/back";
import { lazyScreen } from "../lazyScreen";
import { isRoute } from "../screens";
import { createAppNavigation } from "./appNavigation";
import { getAppNavigatorStyles } from "./appNavigatorStyles";
import { BootScreen } from "./BootScreen";
import { ErrorBoundary } from "./ErrorBoundary";
import { LockScreen } from "./LockScreen";
import { SignedInShell } from "./SignedInShell";
import { SigningOutScreen } from "./SigningOutScreen";

const LoginScreen = lazyScreen(
  async () => (await import("../../features/accounts/signIn/LoginScreen")).LoginScreen,
);

/** Decides what fills the screen: the start, the sign-in, the lock, or the signed-in app. */
export function AppNavigator() {
  const app = useApp();
  const { isDarkMode, isAuth, isLocked, isSigningOut, syncUserInfo } = app;
  const [router] = useState(() => createAppNavigation(isRoute));
  const { stack, isDrawerOpen } = useSyncExternalStore(router.store.subscribe, router.store.snapshot);

  const pressBack = isAuth && !isLocked ? router.pressHardwareBack : router.pressBackOutsideRoutes;
  useEffect(() => onHardwareBack(() => isSigningOut || pressBack()), [isSigningOut, pressBack]);
  // Also for the drawer, which shows the balance.
  useEffect(() => {
    if (isAuth) void syncUserInfo();
  }, [isAuth, isDrawerOpen, syncUserInfo]);
  // Whoever signs in next starts without it.
  useEffect(() => {
    if (isSigningOut) router.navigation.closeDrawer();
  }, [isSigningOut, router]);

  const signOut = () => {
    router.navigation.closeDrawer();
    void app.logout();
  };

  const styles = getAppNavigatorStyles(isDarkMode);
  const boot = <BootScreen isDarkMode={isDarkMode} />;
  if (!app.appReady) return boot;
  if (!isAuth) {
    return (
      <SafeAreaView style={styles.page}>
        <Suspense fallback={boot}>
          <LoginScreen navigation={router.navigation} onLoginSuccess={app.login} />
        </Suspense>
      </SafeAreaView>
    );
  }
  if (isSigningOut) return <SigningOutScreen isDarkMode={isDarkMode} />;
  if (isLocked) {
    return (
      <LockScreen
        isDarkMode={isDarkMode}
        isDeviceLockMissing={app.isDeviceLockMissing}
        onUnlock={app.triggerBiometric}
        onSignOut={signOut}
      />
    );
  }
  return (
    <ErrorBoundary>
      <View style={styles.page}>
        <SignedInShell
          router={router}
          stack={stack}
          isDrawerOpen={isDrawerOpen}
          isDarkMode={isDarkMode}
          userInfo={app.userInfo}
          onSignOut={signOut}
        />
      </View>
    </ErrorBoundary>
  );
}
