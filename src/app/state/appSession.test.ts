/*
 * Runs the app session against the sandbox server and checks what the store, the storage and the
 * screen hold after starts, refreshes, sign-outs and lock prompts. Most tests begin with
 * restoredApp, which signs in and then restores that sign-in as a new start of the app would. Many
 * of them hold back a reply or leave a promise pending, because the order in which a refresh, a
 * payment and a sign-out finish is what they check. Session and storage are shared by the tests,
 * so both are emptied before each one.
 */
import { screen, waitFor } from "@testing-library/react";
import { authenticateDevice } from "../../platform/deviceAuth";
import { storage } from "../../platform/storage";
import { showBanner } from "../../platform/web/banner";
import type { UserInfo } from "../../services/account/userInfo";
import { API, CONFIG } from "../../services/api";
import { onSessionRejected } from "../../services/session/rejection";
import { clearAuthSessionAsync, getAuthSessionStateAsync } from "../../services/session/secureSession";
import { sandboxControl, signInToSandbox } from "../../services/testing/sandbox";
import { beginWork } from "../../services/workUnderWay";
import { createAppSession } from "./appSession";

// The prompt fails unless a test queues another answer, so an app that starts locked stays locked.
jest.mock("../../platform/deviceAuth", () => ({
  authenticateDevice: jest.fn(async () => ({ success: false })),
}));

/**
 * Reads the storage and not the store, to show what the next start would find; null once the user
 * is deleted.
 */
const storedUser = async () =>
  JSON.parse((await storage.getItem(CONFIG.USER_INFO_KEY)) ?? "null") as UserInfo;

/**
 * Does nothing until restoredApp replaces it, so that afterEach can also run after tests that
 * don't call restoredApp.
 */
let stopListening = () => {};

/** Signs in to a new account and starts the app again, which restores the sign-in. */
async function restoredApp() {
  const account = await signInToSandbox();
  const app = createAppSession();
  expect(await app.initializeApp()).toBe(true);
  // The session doesn't subscribe to rejections itself. Without this line, a session refused by
  // the server would stay signed in here.
  stopListening = onSessionRejected(() => void app.leaveRejectedSession());
  // A function, so that a test reads the user held at that moment and not the one from the start.
  return { account, app, user: () => app.store.snapshot().userInfo };
}

type RestoredApp = Awaited<ReturnType<typeof restoredApp>>;

beforeEach(async () => {
  await clearAuthSessionAsync();
  await storage.multiRemove(await storage.getAllKeys());
});

afterEach(() => {
  stopListening();
  jest.restoreAllMocks();
});

test("the first start is dark, unlocked and signed out", async () => {
  const app = createAppSession();
  expect(await app.initializeApp()).toBe(false);
  expect(app.store.snapshot()).toMatchObject({
    appReady: true,
    isAuth: false,
    isDarkMode: true,
    isClipboardEnabled: false,
    isBioAuthEnabled: false,
  });
});

test("a restored sign-in has a valid region, and is locked if the app lock is on", async () => {
  await signInToSandbox();
  const user = await storedUser();
  // Restoring turns " North" into "north". The completed user then differs from the stored text,
  // so it is also written back.
  await storage.setItem(CONFIG.USER_INFO_KEY, JSON.stringify({ ...user, region: " North" }));
  await storage.setItem("@bio_auth_enabled", "true");

  const app = createAppSession();
  await app.initializeApp();
  expect(app.store.snapshot()).toMatchObject({ isAuth: true, isLocked: true, userInfo: { region: "north" } });
});

test("a user without a session is deleted, but nothing is deleted while the secure store can't be read", async () => {
  await signInToSandbox();
  // Makes the first start return before it deletes anything. The mock answers once, so the second
  // start reads the real state and still finds the session and the user.
  const unreadable = { available: false, hasSession: false, hasRefreshToken: false, accessToken: null };
  jest.spyOn(API, "getSessionState").mockResolvedValueOnce(unreadable as never);
  expect(await createAppSession().initializeApp()).toBe(false);
  expect(await createAppSession().initializeApp()).toBe(true);

  // Now the secure store can be read and has no session, but the user's text is still there. That
  // leftover is what makes the start delete the account's data.
  await clearAuthSessionAsync();
  const app = createAppSession();
  expect(await app.initializeApp()).toBe(false);
  expect(app.store.snapshot().isAuth).toBe(false);
  expect(await storedUser()).toBeNull();
});

test("if the app lock's setting can't be read, the user must sign in, and the next start is locked", async () => {
  await signInToSandbox();
  await storage.setItem("@bio_auth_enabled", "true");
  // Taken before the spy is installed, so that other keys reach the real function and the mock
  // doesn't call itself.
  const read = storage.getItem;
  const failing = jest.spyOn(storage, "getItem");
  failing.mockImplementation((key) =>
    key === "@bio_auth_enabled" ? Promise.reject(new Error("busy")) : read(key),
  );
  jest.spyOn(console, "warn").mockImplementation();
  const app = createAppSession();
  await app.initializeApp();
  // Reading the preferences fails twice, in the restore and again in its catch block, so the
  // defaults stay. The app still becomes ready, and the session isn't deleted, which lets the next
  // start restore it.
  expect(app.store.snapshot()).toMatchObject({ appReady: true, isAuth: false });

  failing.mockRestore();
  const next = createAppSession();
  await next.initializeApp();
  expect(next.store.snapshot()).toMatchObject({ isAuth: true, isLocked: true });
});

test("a refresh gets the new balance even if it has to renew the session first", async () => {
  const { account, app, user } = await restoredApp();
  await sandboxControl("balance", { phone: account.phone, balance: 0 });
  await sandboxControl("expire", { phone: account.phone });
  await app.syncUserInfo(true);
  expect(user()?.balance).toBe(0);
  expect((await storedUser()).balance).toBe(0);

  await sandboxControl("balance", { phone: account.phone, balance: 70 });
  // Not forced, and well within the 120,000 ms since the last successful refresh, so the held user
  // is returned and the 70 isn't fetched.
  await app.syncUserInfo();
  expect(user()?.balance).toBe(0);
});

test("a forced refresh after a payment ignores the reply to an earlier refresh", async () => {
  const { account, app, user } = await restoredApp();
  const early = { success: true, user: { ...user(), balance: 250000 } };
  let answerEarly = () => {};
  // The first request gets the held-back reply with 250,000; the forced refresh after it gets the
  // sandbox's real one with 1500. When the early reply arrives at last, its ticket is no longer
  // the newest, so it changes nothing.
  jest
    .spyOn(API, "syncWorkerUser")
    .mockImplementationOnce(() => new Promise((resolve) => (answerEarly = () => resolve(early))));

  const earlier = app.syncUserInfo(true);
  await sandboxControl("balance", { phone: account.phone, balance: 1500 });
  await app.syncUserInfo(true);
  answerEarly();
  await earlier;
  expect(user()?.balance).toBe(1500);
});

test("the balance after a payment isn't overwritten by a refresh that started before it", async () => {
  const { app, user } = await restoredApp();
  const refresh = app.syncUserInfo(true);
  // Must run after the refresh has started and before it ends. The refresh noted the old balance
  // at its start, sees that the held one now differs, and keeps 1500.
  app.setUserInfo((held) => ({ ...held, balance: 1500 }));
  await refresh;
  expect(user()?.balance).toBe(1500);
});

test("a sign-out is shown at once, cancels a running refresh and turns the app lock off", async () => {
  const { app, user } = await restoredApp();
  app.toggleBioAuth();
  const refresh = app.syncUserInfo(true);
  const signOut = app.logout();
  // Checked without awaiting, as the flag is set before the sign-out waits for the server. The
  // user stays signed in until the account's data is deleted.
  expect(app.store.snapshot()).toMatchObject({ isAuth: true, isSigningOut: true });
  await Promise.all([refresh, signOut]);
  expect(app.store.snapshot()).toMatchObject({ isAuth: false, isSigningOut: false, isBioAuthEnabled: false });
  expect(user()).toBeNull();
  expect((await getAuthSessionStateAsync()).hasSession).toBe(false);
  expect(await storage.getItem("@bio_auth_enabled")).toBe("false");
});

test.each([
  ["a sign-out", ({ app }: RestoredApp) => app.logout()],
  [
    "the end of the session by the server",
    async ({ account }: RestoredApp) => {
      // The refused request below reports the rejection, and the listener from restoredApp turns
      // it into a sign-out.
      await sandboxControl("refuse-session", { phone: account.phone });
      await API.getOrCreateReferralCode();
    },
  ],
])(
  "the account's notifications are gone before the next one can sign in, also if %s",
  async (_why, leave) => {
    const restored = await restoredApp();
    const shown = () => screen.queryByTestId("notification");
    showBanner("notification", "أضيف 5,000 ر.ي إلى محفظتك");
    // Records whether the banner is there at the first store change that has the user signed out.
    // Later changes don't matter, as a promise settles once. Looking after the sign-out has
    // finished would miss a banner that was removed too late.
    const atSignIn = new Promise((resolve) => {
      const { store } = restored.app;
      store.subscribe(() => !store.snapshot().isAuth && resolve(shown()));
    });
    expect(shown()).not.toBeNull();
    await leave(restored);
    expect(await atSignIn).toBeNull();
  },
);

test("a late reply to a sign-out doesn't affect the next account", async () => {
  const { app, user } = await restoredApp();
  let answer = () => {};
  // Holds back the server's reply to the sign-out, so that another account can sign in before it
  // arrives.
  const send = jest
    .spyOn(API, "workerRequest")
    .mockImplementationOnce(() => new Promise((resolve) => (answer = () => resolve({ success: true }))));
  const signOut = app.logout();
  await waitFor(() => expect(send).toHaveBeenCalledWith("/api/auth/logout", {}, "POST", expect.anything()));
  // Returns at once because a sign-out is already running, so no second request is sent.
  await app.logout();
  expect(send).toHaveBeenCalledTimes(1);

  const next = await signInToSandbox();
  // The login just tests that there is a token; the session itself comes from signInToSandbox. The
  // banner is shown after this call because a login clears the notifications.
  await app.login({ ...next }, "token");
  showBanner("notification", "أضيف 5,000 ر.ي إلى محفظتك");
  // The owner has changed since the sign-out began, so it stops here. Otherwise it would delete
  // the new account's session and banner.
  answer();
  await signOut;
  expect(screen.queryByTestId("notification")).not.toBeNull();
  expect(user()?.phone).toBe(next.phone);
  expect((await getAuthSessionStateAsync()).hasSession).toBe(true);
});

test("a sign-in removes the notifications of the last account", async () => {
  showBanner("notification", "أضيف 5,000 ر.ي إلى محفظتك");
  await createAppSession().login({ ...(await signInToSandbox()) }, "token");
  expect(screen.queryByTestId("notification")).toBeNull();
});

test("while a paid order is running, neither a press nor the server can sign the agent out", async () => {
  const { account, app } = await restoredApp();
  // Work counts as under way until the returned function is called. Meanwhile a press on sign-out
  // is refused with an alert, while the server's rejection waits and takes effect after endOrder.
  const endOrder = beginWork();
  await app.logout();
  expect(screen.getByRole("alertdialog").textContent).toContain("عملية قيد التنفيذ");
  await sandboxControl("refuse-session", { phone: account.phone });
  await API.getOrCreateReferralCode();
  expect(app.store.snapshot()).toMatchObject({ isAuth: true, isSigningOut: false });

  endOrder();
  await waitFor(() => expect(app.store.snapshot().isAuth).toBe(false));
});

// Unlike a sign-out by the user, this path passes no change to the lock setting.
test("a session that the server rejects for good is signed out, and the app lock stays on", async () => {
  const { account, app } = await restoredApp();
  app.toggleBioAuth();
  await sandboxControl("refuse-renewal", { phone: account.phone });
  await API.getOrCreateReferralCode();
  await waitFor(() => expect(app.store.snapshot().isAuth).toBe(false));
  expect(app.store.snapshot()).toMatchObject({ userInfo: null, isBioAuthEnabled: true });
});

test("a refresh during the sign-out of a rejected session doesn't keep the user signed in", async () => {
  const { account, app } = await restoredApp();
  await sandboxControl("refuse-session", { phone: account.phone });
  // Starts a forced refresh in the middle of the sign-out, when the session is already cleared but
  // the store still says signed in.
  jest.spyOn(API, "clearSession").mockImplementationOnce(async () => {
    await clearAuthSessionAsync();
    await app.syncUserInfo(true);
  });
  await app.syncUserInfo(true);
  await waitFor(() => expect(app.store.snapshot().isAuth).toBe(false));
});

test("a phone without a screen lock stays locked and says so", async () => {
  const { app } = await restoredApp();
  // This error is one of those that mean a missing screen lock. The app was unlocked before, so
  // the failed prompt itself locks it. The later success resets both flags, as both are set from
  // the latest answer.
  jest.mocked(authenticateDevice).mockResolvedValueOnce({ success: false, error: "not_enrolled" });
  await app.triggerBiometric();
  expect(app.store.snapshot()).toMatchObject({ isLocked: true, isDeviceLockMissing: true });

  jest.mocked(authenticateDevice).mockResolvedValueOnce({ success: true });
  await app.triggerBiometric();
  expect(app.store.snapshot()).toMatchObject({ isLocked: false, isDeviceLockMissing: false });
});
