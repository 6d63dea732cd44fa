/*
 * Builds the root of the app. `App` puts the tree inside the runtime guard and the error boundary,
 * with the alerts and the lyric video page beside them, so these two don't depend on the tree.
 * `AppTree` places the provider above the engines and the navigator, and `StorageWork` holds back
 * the storage jobs until the app is ready. The boot stages record how far the start has come.
 */
import { useEffect } from "react";
import { initialWindowMetrics, SafeAreaProvider } from "react-native-safe-area-context";
import { AutoUpdater } from "../features/updates/apk/AutoUpdater";
import { OtaAcceptanceProbe, OtaEngine } from "../features/updates/ota/OtaEngine";
import { AppStorageMaintenance } from "../files/AppStorageMaintenance";
import { useApp } from "../frame/AppContext";
import { LyricVideoPage } from "../platform/lyricVideoPage";
import { showNotificationsInForeground } from "../platform/notifications";
import { AppProvider } from "./AppProvider";
import { AppNavigator } from "./navigation/AppNavigator";
import { AlertHost } from "./start/AlertHost";
import { AppErrorBoundary } from "./start/AppErrorBoundary";
import { setBootStage } from "./start/bootStage";
import { GlobalDeepLinkEngine } from "./start/GlobalDeepLinkEngine";
import { GlobalNotificationEngine } from "./start/GlobalNotificationEngine";
import { saveRuntimeError } from "./start/runtimeErrors";
import { RuntimeGuard } from "./start/RuntimeGuard";

// Runs once, when the module is loaded. An error here is saved instead of thrown, as it would
// otherwise keep `App` from being loaded at all.
try {
  showNotificationsInForeground();
} catch (error) {
  void saveRuntimeError("notifications_handler_setup", error);
}

export function App() {
  setBootStage("App function rendering");
  return (
    <>
      <RuntimeGuard>
        <AppErrorBoundary>
          <AppTree />
        </AppErrorBoundary>
      </RuntimeGuard>
      <AlertHost />
      <LyricVideoPage />
    </>
  );
}

function AppTree() {
  setBootStage("AppTree rendering");
  // Effects run after the first commit, so a start that stops at "rendering" never got the tree
  // onto the screen.
  useEffect(() => setBootStage("AppTree mounted"), []);
  return (
    <SafeAreaProvider initialMetrics={initialWindowMetrics}>
      <AppProvider>
        <GlobalNotificationEngine />
        <GlobalDeepLinkEngine />
        <StorageWork />
        <OtaAcceptanceProbe />
        <OtaEngine />
        <AppNavigator />
      </AppProvider>
    </SafeAreaProvider>
  );
}

/** Waits until the sign-in was read: the phone reads and writes its storage one after the other. */
function StorageWork() {
  const { appReady } = useApp();
  // Nothing is mounted until then, so the effects of both components can't start early.
  if (!appReady) return null;
  return (
    <>
      <AppStorageMaintenance />
      <AutoUpdater />
    </>
  );
}
