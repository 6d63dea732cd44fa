import type { UserInfoUpdate } from "../../frame/AppContext";
import { isFresh } from "../../lib/dates";
import { serialByKey } from "../../lib/serialQueue";
import { createSingleFlight } from "../../lib/singleFlight";
import { createStore } from "../../lib/store";
import { isRecord } from "../../lib/values";
import { waitAtMost } from "../../lib/waitAtMost";
import { showAlert } from "../../platform/alert";
import { authenticateDevice } from "../../platform/deviceAuth";
import { clearNotifications } from "../../platform/notifications";
import { storage } from "../../platform/storage";
import {
  businessProfileFields,
  getBusinessProfileRevision,
  mergeLocalProfileImage,
  normalizeUserRegion,
} from "../../services/account/profile";
import type { UserInfo } from "../../services/account/userInfo";
import { API, CONFIG } from "../../services/api";
import { isDone } from "../../services/replies";
import { captureOwner } from "../../services/session/owner";
import { signOutOnServer } from "../../services/session/signOut";
import { readJson } from "../../services/stored";
import { afterWork, isWorkUnderWay } from "../../services/workUnderWay";
import {
  APP_LOCK_KEY,
  CLIPBOARD_KEY,
  THEME_KEY,
  readPreferences,
  storePreference,
  type Preferences,
} from "./preferences";
import { isSameAccount, mergeServerUser } from "./userRefresh";

const USER_REFRESH_INTERVAL_MS = 120_000;
const LOCK_PROMPT_DELAY_MS = 350;
/** Android usually removes the notifications at once. */
const NOTIFICATIONS_PATIENCE_MS = 1000;

/** The errors of the device's prompt if the phone has no screen lock. */
const NO_SCREEN_LOCK = new Set(["not_enrolled", "passcode_not_set", "not_available"]);

export interface AppState extends Preferences {
  userInfo: UserInfo | null;
  isAuth: boolean;
  isLocked: boolean;
  isDeviceLockMissing: boolean;
  isSigningOut: boolean;
  appReady: boolean;
}

const SIGNED_OUT = {
  isAuth: false,
  userInfo: null,
  isLocked: false,
  isDeviceLockMissing: false,
  isSigningOut: false,
};

/** The signed-in user, the app lock, and the settings of this phone. */
export function createAppSession() {
  const store = createStore<AppState>({
    ...SIGNED_OUT,
    appReady: false,
    isDarkMode: true,
    isClipboardEnabled: false,
    isBioAuthEnabled: false,
  });
  const singleFlight = createSingleFlight();
  let lastRefreshAt = 0;
  let runningRefresh: Promise<UserInfo | null> | null = null;
  /** Increased by every refresh and every sign-out, as only the newest refresh may change anything. */
  let refreshTicket = 0;

  const heldUser = () => store.snapshot().userInfo;

  const storeUser = (user: UserInfo) =>
    serialByKey(CONFIG.USER_INFO_KEY, () =>
      storage.setItem(CONFIG.USER_INFO_KEY, JSON.stringify(user)),
    ).catch(() => undefined);

  function forgetRefresh() {
    refreshTicket += 1;
    runningRefresh = null;
    lastRefreshAt = 0;
  }

  /** Resolves to whether a sign-in was restored. Nothing is cleared unless the secure store could be read. */
  async function restore(): Promise<boolean> {
    try {
      await API.migrateLegacySession();
      const [preferences, session, userText] = await Promise.all([
        readPreferences(),
        API.getSessionState(),
        storage.getItem(CONFIG.USER_INFO_KEY),
      ]);
      store.update(preferences);
      if (!session.available) return false;

      const user = userText ? await readStoredUser(userText) : null;
      if (session.hasSession && user) {
        store.update({ userInfo: user, isAuth: true, isLocked: preferences.isBioAuthEnabled === true });
        if (JSON.stringify(user) !== userText) void storeUser(user);
        if (preferences.isBioAuthEnabled) setTimeout(() => void triggerBiometric(), LOCK_PROMPT_DELAY_MS);
        return true;
      }
      if (session.hasSession || userText) await forgetAccount();
    } catch (error) {
      console.warn("The sign-in could not be restored:", error);
      store.update(await readPreferences().catch(() => ({})));
    }
    return false;
  }

  async function initializeApp(): Promise<boolean> {
    const restored = await restore();
    store.update({ appReady: true });
    return restored;
  }

  async function login(user: UserInfo | null, accessToken: string | null): Promise<void> {
    if (user) {
      const complete = await completeUser(user);
      store.update({ userInfo: complete });
      await storeUser(complete);
    }
    if (accessToken && !(await API.hasSession())) throw new Error("AUTH_NATIVE_SESSION_REQUIRED");
    forgetRefresh();
    // Another account's notification may have arrived since the sign-out. A tap on it would add it to this account's list.
    void clearNotifications().catch(() => undefined);
    // The home tab opens now and needs this reply. The navigator refreshes the user.
    API.getHomeConfig(true).catch(() => undefined);
    store.update({ isAuth: true, isLocked: false, isDeviceLockMissing: false });
  }

  const logout = () =>
    logoutAfter(async () => {
      await signOutOnServer();
      return true;
    });

  /**
   * Signs out if `leaveServer` resolves to true. Meanwhile the app shows nothing else, so that nothing can be started.
   * Refuses while a paid order is running, so that the agent sees the outcome.
   */
  async function logoutAfter(leaveServer: () => Promise<boolean>): Promise<void> {
    const { isAuth, isSigningOut } = store.snapshot();
    if (!isAuth || isSigningOut) return;
    if (isWorkUnderWay()) {
      showAlert("لديك عملية قيد التنفيذ", "انتظر حتى تظهر نتيجتها، واقرأها وأغلقها، ثم سجّل الخروج.");
      return;
    }
    const isSameOwner = captureOwner();
    store.update({ isSigningOut: true });
    const mayLeave = await leaveServer().catch(() => false);
    if (!isSameOwner()) return;
    if (mayLeave) {
      await storePreference(APP_LOCK_KEY, "false");
      await endSignIn({ isBioAuthEnabled: false });
    } else {
      store.update({ isSigningOut: false });
      // The server may have ended the session although its reply was lost.
      void syncUserInfo(true);
    }
  }

  /** Deletes everything before the sign-in screen is shown. A later deletion could affect the next account. */
  async function endSignIn(changes: Partial<AppState> = {}): Promise<void> {
    store.update({ isSigningOut: true });
    await forgetAccount();
    forgetRefresh();
    store.update({ ...SIGNED_OUT, ...changes });
  }

  /** For a session that the server has rejected for good. Waits until the user has read a running order's outcome. */
  async function leaveRejectedSession(): Promise<void> {
    const isSameOwner = captureOwner();
    await afterWork();
    const { isAuth, isSigningOut } = store.snapshot();
    if (!isAuth || isSigningOut || !isSameOwner()) return;
    await endSignIn();
    showAlert("انتهت الجلسة", "يرجى تسجيل الدخول مجددًا.");
  }

  async function syncUserInfo(force = false): Promise<UserInfo | null> {
    if (!force) {
      if (isFresh(lastRefreshAt, USER_REFRESH_INTERVAL_MS)) return heldUser();
      if (runningRefresh) return runningRefresh;
    }
    // If this refresh fails, the next one may start at once.
    lastRefreshAt = 0;
    // A forced refresh follows a payment. The reply to an earlier request may still have the old balance.
    const ticket = ++refreshTicket;
    const refresh = refreshUser(() => ticket === refreshTicket)
      .catch(heldUser)
      .finally(() => {
        if (runningRefresh === refresh) runningRefresh = null;
      });
    runningRefresh = refresh;
    return refresh;
  }

  async function refreshUser(isNewest: () => boolean): Promise<UserInfo | null> {
    const isSameOwner = captureOwner();
    const isCurrent = () => isNewest() && isSameOwner();
    const revision = getBusinessProfileRevision();
    const balanceAtStart = heldUser()?.balance;
    const [token, stored] = await Promise.all([API.getToken(), readJson(CONFIG.USER_INFO_KEY)]);
    const base = isRecord(stored) ? (stored as UserInfo) : heldUser();
    if (!token || !base) return null;

    const reply = await API.syncWorkerUser();
    if (!isCurrent()) return isNewest() ? null : heldUser();
    const server = isDone(reply) && isRecord(reply.user) ? (reply.user as UserInfo) : null;
    if (!server) return base;
    if (base.unique_id && server.unique_id && !isSameAccount(base, server)) return null;

    const names = () => businessProfileFields(heldUser(), server, revision);
    const withPicture = await mergeLocalProfileImage(mergeServerUser(base, server, names()));
    if (!isCurrent()) return isNewest() ? null : heldUser();

    // Keep what the user has changed or paid on this phone during the refresh.
    const merged = { ...withPicture, ...names() };
    const held = heldUser();
    if (held && isSameAccount(held, merged)) {
      if (held.profile_image !== base.profile_image) merged.profile_image = held.profile_image;
      if (held.balance !== balanceAtStart) merged.balance = held.balance;
    }
    lastRefreshAt = Date.now();
    store.update({ userInfo: merged });
    await storeUser(merged);
    return merged;
  }

  async function askForIdentity(): Promise<void> {
    const answer = await authenticateDevice({
      promptMessage: "تأكيد الهوية للوصول الآمن",
      cancelLabel: "إلغاء",
      disableDeviceFallback: false,
    }).catch(() => ({ success: false, error: undefined }));
    store.update({
      isLocked: !answer.success,
      isDeviceLockMissing: !answer.success && NO_SCREEN_LOCK.has(answer.error ?? ""),
    });
  }

  // The start of the app and the button on the lock screen may both call this.
  const triggerBiometric = () => singleFlight("identity", askForIdentity);

  function toggle(name: keyof Preferences, key: string, on: string, off: string) {
    const next = !store.snapshot()[name];
    store.update({ [name]: next });
    void storePreference(key, next ? on : off);
  }

  return {
    store,
    initializeApp,
    login,
    logout,
    logoutAfter,
    leaveRejectedSession,
    syncUserInfo,
    triggerBiometric,
    setUserInfo(update: UserInfoUpdate) {
      store.update({ userInfo: typeof update === "function" ? update(heldUser()) : update });
    },
    toggleTheme: () => toggle("isDarkMode", THEME_KEY, "dark", "light"),
    toggleClipboard: () => toggle("isClipboardEnabled", CLIPBOARD_KEY, "true", "false"),
    toggleBioAuth: () => toggle("isBioAuthEnabled", APP_LOCK_KEY, "true", "false"),
  };
}

/** Also removes the account's notifications, which anybody who holds the phone could read. */
async function forgetAccount(): Promise<void> {
  await API.clearSession().catch(() => undefined);
  await waitAtMost(NOTIFICATIONS_PATIENCE_MS, clearNotifications());
}

/** The stored user, completed for the screens; null if the text isn't a user record. */
async function readStoredUser(userText: string): Promise<UserInfo | null> {
  try {
    const user: unknown = JSON.parse(userText);
    return isRecord(user) ? await completeUser(user) : null;
  } catch {
    return null;
  }
}

/** Adds a valid region and the profile picture that is stored on this phone. */
function completeUser(user: UserInfo): Promise<UserInfo> {
  return mergeLocalProfileImage({ ...user, region: normalizeUserRegion(user.region) });
}
