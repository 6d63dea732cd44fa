import { createContext, useContext } from "react";
import type { UserInfo } from "../services/account/userInfo";

export interface PushRegistrationResult {
  pushToken: string;
  deviceId: string;
  deviceName: string;
}

export interface PushRegistrationOptions {
  force?: boolean;
  requestPermission?: boolean;
}

export type UserInfoUpdate = UserInfo | null | ((current: UserInfo | null) => UserInfo | null);

/** The app-wide state that every screen reads. */
export interface AppContextValue {
  isDarkMode: boolean;
  toggleTheme: () => void;
  userInfo: UserInfo | null;
  /** Replaces the record in memory only. */
  setUserInfo: (update: UserInfoUpdate) => void;
  isAuth: boolean;
  isLocked: boolean;
  /** The start-up restore has finished. */
  appReady: boolean;
  /** Asks for the fingerprint or the phone's PIN. The answer locks or unlocks the app. */
  triggerBiometric: () => Promise<void>;
  /** The phone's screen lock was removed, so nobody can answer the prompt. */
  isDeviceLockMissing: boolean;
  login: (user: UserInfo | null, accessToken: string | null) => Promise<void>;
  /** While true, the app shows nothing else. */
  isSigningOut: boolean;
  /** Ends the session on the server and signs out. While a paid order runs, it only shows an alert. Never fails. */
  logout: () => Promise<void>;
  /** The same with another request to the server. The agent stays signed in unless `leaveServer` resolves to true. */
  logoutAfter: (leaveServer: () => Promise<boolean>) => Promise<void>;
  isClipboardEnabled: boolean;
  toggleClipboard: () => void;
  isBioAuthEnabled: boolean;
  toggleBioAuth: () => void;
  /** Refreshes the user from the server, at most every two minutes unless forced. Never fails. */
  syncUserInfo: (force?: boolean) => Promise<UserInfo | null>;
  registerCurrentPushToken: (options?: PushRegistrationOptions) => Promise<PushRegistrationResult | null>;
}

export const AppContext = createContext<AppContextValue | null>(null);

export function useApp(): AppContextValue {
  const app = useContext(AppContext);
  if (!app) throw new Error("useApp needs an AppProvider above it.");
  return app;
}
