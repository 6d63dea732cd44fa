/*
 * Checks the stored session at two levels: overlapping writes within one run of the app, and the
 * move of tokens from plain storage into the secure store across restarts. The first group
 * compares the two epochs before and after each write. The second plants old tokens, reloads the
 * modules to imitate a start, and then looks at both the reported state and what is left in plain
 * storage.
 */
import { SarvoSecureSession } from "../../platform/native/SarvoSecureSession";
import { storage } from "../../platform/storage";
import {
  clearAuthSessionAsync,
  getAuthSessionEpoch,
  getAuthSessionOwnerEpoch,
  getAuthSessionStateAsync,
  LEGACY_SESSION_KEYS,
  storeAuthSessionAsync,
} from "./secureSession";

// Expo can't be loaded twice in one page, as `startApp` would do.
jest.mock("expo", () => ({ requireOptionalNativeModule: () => null }));

const TOKENS = { accessToken: "access", sessionSecret: "secret", refreshToken: "refresh" };

afterEach(() => {
  jest.restoreAllMocks();
});

describe("writes", () => {
  it("let the latest call win", async () => {
    const store = jest.spyOn(SarvoSecureSession, "storeSessionAsync");
    const [session, owner] = [getAuthSessionEpoch(), getAuthSessionOwnerEpoch()];

    // Both calls start before either has finished. The first reports its own epoch, one up, while
    // the clear has already made it two, so its tokens never reach the native store.
    const [overtaken] = await Promise.all([storeAuthSessionAsync(TOKENS), clearAuthSessionAsync()]);
    expect(overtaken).toEqual({ sessionEpoch: session + 1, sessionChanged: true });
    expect(store).not.toHaveBeenCalled();
    expect([getAuthSessionEpoch(), getAuthSessionOwnerEpoch()]).toEqual([session + 2, owner + 2]);

    // Here the clear comes during the native write, too late to skip it. The caller can still
    // tell, as the epoch it gets back is no longer the current one.
    store.mockImplementationOnce(async () => {
      void clearAuthSessionAsync();
      return SarvoSecureSession.getSessionStateAsync();
    });
    expect((await storeAuthSessionAsync(TOKENS)).sessionEpoch).not.toBe(getAuthSessionEpoch());
  });

  it("keep the owner through a renewal, and go on after one that failed", async () => {
    await storeAuthSessionAsync(TOKENS);
    const [session, owner] = [getAuthSessionEpoch(), getAuthSessionOwnerEpoch()];
    jest.spyOn(SarvoSecureSession, "storeSessionAsync").mockRejectedValueOnce(new Error("full"));

    await expect(storeAuthSessionAsync({ ...TOKENS, isRefresh: true })).rejects.toThrow("full");
    // No refresh token is passed, so `hasRefreshToken` below shows that the one from the first
    // write was kept.
    const renewed = { accessToken: "new", sessionSecret: "new", keepExistingRefresh: true, isRefresh: true };
    await storeAuthSessionAsync(renewed);

    // The failed renewal counts as well: two renewals make the session epoch two higher.
    expect([getAuthSessionEpoch(), getAuthSessionOwnerEpoch()]).toEqual([session + 2, owner]);
    expect(await getAuthSessionStateAsync()).toMatchObject({ accessToken: "new", hasRefreshToken: true });
  });
});

describe("tokens of older builds", () => {
  /** By the running start of the app. */
  let deletions: jest.SpyInstance;

  /** Restarts the app: the storage is kept, the memory is empty. */
  function startApp(unreadableKey?: string) {
    jest.resetModules();
    const fresh = jest.requireActual<typeof import("./secureSession")>("./secureSession");
    // Must be loaded after the reset, to get the instance that the fresh session module uses;
    // spies on the one imported above wouldn't affect it.
    const { storage: freshStorage } =
      jest.requireActual<typeof import("../../platform/storage")>("../../platform/storage");
    deletions = jest.spyOn(freshStorage, "multiRemove");
    // Taken before the spy is set, or the mock would call itself.
    const read = freshStorage.getItem;
    jest.spyOn(freshStorage, "getItem").mockImplementation((key) => {
      return key === unreadableKey ? Promise.reject(new Error("locked")) : read(key);
    });
    return fresh;
  }

  const leftOver = async () => (await storage.multiGet(LEGACY_SESSION_KEYS)).map(([, token]) => token);

  beforeEach(async () => {
    // Storage outlives a test, and a session left in the secure store would win over the tokens
    // planted next.
    await clearAuthSessionAsync();
    await storage.multiSet([
      [LEGACY_SESSION_KEYS[0], "old access"],
      [LEGACY_SESSION_KEYS[1], "old secret"],
      [LEGACY_SESSION_KEYS[2], "old refresh"],
    ]);
  });

  it("move into the secure store once", async () => {
    const state = await startApp().getAuthSessionStateAsync();
    expect(state).toMatchObject({ hasSession: true, hasRefreshToken: true, accessToken: "old access" });
    expect(await leftOver()).toEqual([null, null, null]);

    const nextStart = startApp();
    await nextStart.getAuthSessionStateAsync();
    // `deletions` now belongs to the second start, so this covers both its reading and its
    // renewal.
    await nextStart.storeAuthSessionAsync({ ...TOKENS, isRefresh: true });
    expect(deletions).not.toHaveBeenCalled();
  });

  it("are deleted at the next start if that failed", async () => {
    const session = startApp();
    // Only the deletion fails: the session is usable at once, and the leftovers wait for the next
    // start.
    deletions.mockRejectedValueOnce(new Error("full"));
    expect(await session.getAuthSessionStateAsync()).toMatchObject({ accessToken: "old access" });
    expect(await leftOver()).toEqual(["old access", "old secret", "old refresh"]);

    await startApp().getAuthSessionStateAsync();
    expect(await leftOver()).toEqual([null, null, null]);
  });

  it.each(LEGACY_SESSION_KEYS)("stay where they are while %s cannot be read", async (key) => {
    // One unreadable token stops the whole move, so that no partial set is stored and a later
    // start can still move all three.
    await expect(startApp(key).getAuthSessionStateAsync()).rejects.toThrow("LEGACY_SESSION_UNREADABLE");
    expect(await leftOver()).toEqual(["old access", "old secret", "old refresh"]);
    expect(await startApp().getAuthSessionStateAsync()).toMatchObject({ accessToken: "old access" });
  });

  it("don't replace a newer session", async () => {
    await SarvoSecureSession.storeSessionAsync(TOKENS);
    // The unreadable key causes no rejection here, unlike above, because the secure store already
    // has a session.
    const state = await startApp(LEGACY_SESSION_KEYS[1]).getAuthSessionStateAsync();
    expect(state).toMatchObject({ hasSession: true, accessToken: "access" });
  });
});
