/*
 * Connects the session, which lives outside React, to the components. `createAppSession` makes the
 * store and the actions, `useSyncExternalStore` renders again when the store changes, and the
 * context hands state and actions down together. Effects restore the session at the start, pass
 * the theme on and react to a rejected session.
 */
import { useEffect, useState, useSyncExternalStore, type ReactNode } from "react";
import { AppContext, type AppContextValue } from "../frame/AppContext";
import { setSystemTheme } from "../platform/systemTheme";
import { API } from "../services/api";
import { DarkMode } from "../ui";
import { appTheme } from "../ui/appTheme";
import { usePushRegistration } from "./push/usePushRegistration";
import { onSessionRejected } from "../services/session/rejection";
import { createAppSession } from "./state/appSession";
import { useBalanceFromLog } from "./state/useBalanceFromLog";
import { useOperationNotifications } from "./state/useOperationNotifications";

const RESTORED_REFRESH_DELAY_MS = 1200;

/** Owns the app-wide state and provides it to every screen. Mounted once, above everything else. */
export function AppProvider({ children }: { children: ReactNode }) {
  // The function itself is passed, not its result, so the same session stays for all renders.
  const [session] = useState(createAppSession);
  const state = useSyncExternalStore(session.store.subscribe, session.store.snapshot);
  const { appReady, isAuth, isDarkMode, userInfo } = state;
  const { registerCurrentPushToken, resetPushRegistration } = usePushRegistration({
    appReady,
    isAuth,
    userInfo,
  });
  useOperationNotifications({ isAuth, userInfo, syncUserInfo: session.syncUserInfo });
  useBalanceFromLog({ isAuth, userInfo, syncUserInfo: session.syncUserInfo });

  // Both themes are kept outside this component's state, so they are told of each change.
  useEffect(() => {
    setSystemTheme(isDarkMode);
    appTheme.update({ isDarkMode });
  }, [isDarkMode]);
  // What `onSessionRejected` returns becomes the effect's cleanup.
  useEffect(
    () => onSessionRejected(() => void session.leaveRejectedSession().then(resetPushRegistration)),
    [session, resetPushRegistration],
  );

  // `registerCurrentPushToken` must keep its identity between renders, or the app would be
  // initialised again.
  useEffect(() => {
    void session.initializeApp().then((restored) => {
      if (!restored) return;
      // Only a restored session is refreshed, 1.2 seconds later. Failing to load the home settings
      // is ignored here.
      setTimeout(() => {
        void session.syncUserInfo();
        void registerCurrentPushToken();
        API.getHomeConfig().catch(() => undefined);
      }, RESTORED_REFRESH_DELAY_MS);
    });
  }, [session, registerCurrentPushToken]);

  const value: AppContextValue = {
    ...state,
    toggleTheme: session.toggleTheme,
    toggleClipboard: session.toggleClipboard,
    toggleBioAuth: session.toggleBioAuth,
    setUserInfo: session.setUserInfo,
    triggerBiometric: session.triggerBiometric,
    login: session.login,
    syncUserInfo: session.syncUserInfo,
    registerCurrentPushToken,
    // The push registration is reset only once the logout has succeeded; if it rejects, the reset
    // is skipped.
    logout: () => session.logout().then(resetPushRegistration),
    logoutAfter: (leaveServer) => session.logoutAfter(leaveServer).then(resetPushRegistration),
  };

  return (
    <AppContext value={value}>
      <DarkMode value={isDarkMode}>{children}</DarkMode>
    </AppContext>
  );
}
