import { authenticateDevice } from "../../platform/deviceAuth";
import { storage } from "../../platform/storage";
import type { UserInfo } from "../../services/account/userInfo";
import { API, CONFIG } from "../../services/api";
import { clearAuthSessionAsync, getAuthSessionStateAsync } from "../../services/session/secureSession";
import { sandboxControl, signInToSandbox } from "../../services/testing/sandbox";
import { createAppSession } from "./appSession";

jest.mock("../../platform/deviceAuth", () => ({
  authenticateDevice: jest.fn(async () => ({ success: false })),
}));

const storedUser = async () =>
  JSON.parse((await storage.getItem(CONFIG.USER_INFO_KEY)) ?? "null") as UserInfo;

/** An account of the test's own, signed in as the last run of the app left it, and the app started again. */
async function restoredApp() {
  const account = await signInToSandbox();
  const app = createAppSession();
  expect(await app.initializeApp()).toBe(true);
  return { account, app, user: () => app.store.snapshot().userInfo };
}

beforeEach(async () => {
  await clearAuthSessionAsync();
  await storage.multiRemove(await storage.getAllKeys());
});

afterEach(() => jest.restoreAllMocks());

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

test("a sign-in is restored with its region in order, and locked when the app lock is on", async () => {
  await signInToSandbox();
  const user = await storedUser();
  await storage.setItem(CONFIG.USER_INFO_KEY, JSON.stringify({ ...user, region: " North" }));
  await storage.setItem("@bio_auth_enabled", "true");

  const app = createAppSession();
  await app.initializeApp();
  expect(app.store.snapshot()).toMatchObject({ isAuth: true, isLocked: true, userInfo: { region: "north" } });
});

test("a user without a session is cleared, but nothing is while the secure store cannot be read", async () => {
  await signInToSandbox();
  const unreadable = { available: false, hasSession: false, hasRefreshToken: false, accessToken: null };
  jest.spyOn(API, "getSessionState").mockResolvedValueOnce(unreadable as never);
  expect(await createAppSession().initializeApp()).toBe(false);
  expect(await createAppSession().initializeApp()).toBe(true);

  await clearAuthSessionAsync();
  const app = createAppSession();
  expect(await app.initializeApp()).toBe(false);
  expect(app.store.snapshot().isAuth).toBe(false);
  expect(await storedUser()).toBeNull();
});

test("the new balance arrives although the refresh had to renew the session first", async () => {
  const { account, app, user } = await restoredApp();
  await sandboxControl("balance", { phone: account.phone, balance: 0 });
  await sandboxControl("expire", { phone: account.phone });
  await app.syncUserInfo(true);
  expect(user()?.balance).toBe(0);
  expect((await storedUser()).balance).toBe(0);

  await sandboxControl("balance", { phone: account.phone, balance: 70 });
  await app.syncUserInfo();
  expect(user()?.balance).toBe(0);
});

test("a refresh forced after a payment does not settle for the answer to an earlier question", async () => {
  const { account, app, user } = await restoredApp();
  const early = { success: true, user: { ...user(), balance: 250000 } };
  let answerEarly = () => {};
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

test("the balance after a payment outlives a refresh that was asked for before it", async () => {
  const { app, user } = await restoredApp();
  const refresh = app.syncUserInfo(true);
  app.setUserInfo((held) => ({ ...held, balance: 1500 }));
  await refresh;
  expect(user()?.balance).toBe(1500);
});

test("a sign-out voids a running refresh at once and turns the app lock off", async () => {
  const { app, user } = await restoredApp();
  app.toggleBioAuth();
  const refresh = app.syncUserInfo(true);
  const signOut = app.logout();
  expect(app.store.snapshot()).toMatchObject({ isAuth: false, userInfo: null, isBioAuthEnabled: false });
  await Promise.all([refresh, signOut]);
  expect(user()).toBeNull();
  expect((await getAuthSessionStateAsync()).hasSession).toBe(false);
  expect(await storage.getItem("@bio_auth_enabled")).toBe("false");
});

test("a session that the server rejects for good signs out and leaves the app lock on", async () => {
  const { account, app } = await restoredApp();
  app.toggleBioAuth();
  await sandboxControl("refuse-session", { phone: account.phone });
  await app.syncUserInfo(true);
  expect(app.store.snapshot()).toMatchObject({ isAuth: false, userInfo: null, isBioAuthEnabled: true });
});

test("a refresh that starts while a rejected session is being cleared does not keep the user signed in", async () => {
  const { account, app } = await restoredApp();
  await sandboxControl("refuse-session", { phone: account.phone });
  jest.spyOn(API, "clearSession").mockImplementationOnce(async () => {
    await clearAuthSessionAsync();
    await app.syncUserInfo(true);
  });
  await app.syncUserInfo(true);
  expect(app.store.snapshot().isAuth).toBe(false);
});

test("a phone without a screen lock stays locked and says so", async () => {
  const { app } = await restoredApp();
  jest.mocked(authenticateDevice).mockResolvedValueOnce({ success: false, error: "not_enrolled" });
  await app.triggerBiometric();
  expect(app.store.snapshot()).toMatchObject({ isLocked: true, isDeviceLockMissing: true });

  jest.mocked(authenticateDevice).mockResolvedValueOnce({ success: true });
  await app.triggerBiometric();
  expect(app.store.snapshot()).toMatchObject({ isLocked: false, isDeviceLockMissing: false });
});
