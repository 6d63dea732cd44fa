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
  /** Asks for the fingerprint or the device's PIN and locks or unlocks the app by the answer. */
  triggerBiometric: () => Promise<void>;
  /** The phone has no screen lock any more, so that nobody can answer the prompt. */
  isDeviceLockMissing: boolean;
  login: (user: UserInfo | null, accessToken: string | null) => Promise<void>;
  /** While true, the app shows nothing else. */
  isSigningOut: boolean;
  /** Tells the server and signs out, once at a time and never over a paid order. Never fails. */
  logout: () => Promise<void>;
  /** The same for who leaves the server in another way: signs out only if that ends in true. */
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
