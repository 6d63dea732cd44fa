import { useEffect, useState, useSyncExternalStore } from "react";
import { View } from "react-native";
import { SafeAreaView } from "react-native-safe-area-context";
import { LoginScreen } from "../../features/accounts/signIn/LoginScreen";
import { useApp } from "../../frame/AppContext";
import { onHardwareBack } from "../../platform/back";
import { getAccountScope } from "../../services/session/accountScope";
import { useDarkMode } from "../../ui";
import { isRoute } from "../screens";
import { createAppNavigation } from "./appNavigation";
import { getAppNavigatorStyles } from "./appNavigatorStyles";
import { BootScreen } from "./BootScreen";
import { ErrorBoundary } from "./ErrorBoundary";
import { LockScreen } from "./LockScreen";
import { SignedInShell } from "./SignedInShell";
import { SigningOutScreen } from "./SigningOutScreen";

/** Decides what fills the screen: the start, the sign-in, the lock, or the signed-in app. */
export function AppNavigator() {
  const app = useApp();
  const { isAuth, isLocked, isSigningOut, syncUserInfo, userInfo } = app;
  const [router] = useState(() => createAppNavigation(isRoute));
  const { stack, isDrawerOpen } = useSyncExternalStore(router.store.subscribe, router.store.snapshot);

  const pressBack = isAuth && !isLocked ? router.pressHardwareBack : router.pressBackOutsideRoutes;
  useEffect(() => onHardwareBack(() => isSigningOut || pressBack()), [isSigningOut, pressBack]);
  // Also runs when the drawer opens, as it shows the balance.
  useEffect(() => {
    if (isAuth) void syncUserInfo();
  }, [isAuth, isDrawerOpen, syncUserInfo]);
  // For a sign-in that was restored at the start of the app. A new one calls `enterAs` itself, below.
  const account = getAccountScope(userInfo);
  useEffect(() => router.enterAs(account), [account, router]);
  // Otherwise the drawer would be open after the next sign-in.
  useEffect(() => {
    if (isSigningOut) router.navigation.closeDrawer();
  }, [isSigningOut, router]);

  const signIn: typeof app.login = (user, accessToken) => {
    router.enterAs(getAccountScope(user));
    return app.login(user, accessToken);
  };
  const signOut = () => {
    router.navigation.closeDrawer();
    void app.logout();
  };

  const styles = getAppNavigatorStyles(useDarkMode());
  if (!app.appReady) return <BootScreen />;
  if (!isAuth) {
    return (
      <SafeAreaView style={styles.page}>
        <LoginScreen navigation={router.navigation} onLoginSuccess={signIn} />
      </SafeAreaView>
    );
  }
  if (isSigningOut) return <SigningOutScreen />;
  if (isLocked) {
    return (
      <LockScreen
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
          userInfo={app.userInfo}
          onSignOut={signOut}
        />
      </View>
    </ErrorBoundary>
  );
}
