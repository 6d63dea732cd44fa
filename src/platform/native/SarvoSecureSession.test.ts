/*
 * Exercises the session module through its public methods, from storing and renewing a session to
 * signing requests with it. The tests share one stored record, so it is cleared before each of
 * them, and a test that needs a session stores its own.
 */
import * as secureStore from "../secureStore";
import { SarvoSecureSession } from "./SarvoSecureSession";

const tokens = { accessToken: "access", sessionSecret: "secret", refreshToken: "refresh" };
const order = { method: "POST", endpoint: "/api/auth/sync", clientId: "client" };

beforeEach(() => SarvoSecureSession.clearSessionAsync());
// Gives readSecret back its real behaviour, so that the failing store of the last test can't leak
// into others.
afterEach(() => jest.restoreAllMocks());

test("keeps the session until it is cleared, and the refresh token if a renewal has none", async () => {
  await SarvoSecureSession.storeSessionAsync(tokens);
  // The empty refresh token stands for a reply without one. With keepExistingRefresh, the module
  // reads the old record before it overwrites it and carries "refresh" over.
  const renewed = { accessToken: "access-2", sessionSecret: "secret-2", refreshToken: "" };
  await SarvoSecureSession.storeSessionAsync({ ...renewed, keepExistingRefresh: true });

  expect(await SarvoSecureSession.getSessionStateAsync()).toMatchObject({
    hasSession: true,
    hasRefreshToken: true,
    accessToken: "access-2",
  });
  const { bodyString, headers } = await SarvoSecureSession.buildRefreshRequestAsync(order);
  expect(JSON.parse(bodyString)).toMatchObject({ refresh_token: "refresh" });
  // A renewal is signed as a public request, so it must not carry the access token, even though a
  // session is stored.
  expect(headers).not.toHaveProperty("Authorization");

  await SarvoSecureSession.clearSessionAsync();
  expect(await SarvoSecureSession.getSessionStateAsync()).toMatchObject({
    hasSession: false,
    accessToken: null,
  });
});

test("an incomplete session is rejected and doesn't replace the stored one", async () => {
  await SarvoSecureSession.storeSessionAsync(tokens);
  // The check for missing tokens comes before the write, which is why the first record survives.
  await expect(SarvoSecureSession.storeSessionAsync({ ...tokens, sessionSecret: "" })).rejects.toThrow();
  expect(await SarvoSecureSession.getSessionStateAsync()).toMatchObject({
    hasSession: true,
    accessToken: "access",
  });
});

test("takes over an older build's tokens unless there is a newer session", async () => {
  const empty = { accessToken: "", sessionSecret: "", refreshToken: "" };
  expect(await SarvoSecureSession.migrateSessionAsync(empty)).toMatchObject({
    hasSession: false,
    migrated: false,
  });
  expect(await SarvoSecureSession.migrateSessionAsync(tokens)).toMatchObject({
    hasSession: true,
    migrated: true,
  });

  // Here the stored session wins: the call returns its state, with "access", and ignores the
  // tokens passed in.
  const older = { ...tokens, accessToken: "older" };
  expect(await SarvoSecureSession.migrateSessionAsync(older)).toMatchObject({ accessToken: "access" });
});

test("signs with the session when there is one, unless the request is public", async () => {
  // Without an authMode, the module decides by what is stored. An explicit "session" is a demand
  // and rejects when there is none.
  expect((await SarvoSecureSession.signRequestAsync(order)).authMode).toBe("public");
  await expect(SarvoSecureSession.signRequestAsync({ ...order, authMode: "session" })).rejects.toThrow();

  await SarvoSecureSession.storeSessionAsync(tokens);
  const signed = await SarvoSecureSession.signRequestAsync(order);
  expect(signed).toMatchObject({ authMode: "session", headers: { Authorization: "Bearer access" } });
  // The same request signed twice must differ in its nonce, so a signature can't be kept and
  // reused for a repeat.
  const repeated = await SarvoSecureSession.signRequestAsync(order);
  expect(repeated.headers["X-Nonce"]).not.toBe(signed.headers["X-Nonce"]);
  expect((await SarvoSecureSession.signRequestAsync({ ...order, authMode: "public" })).authMode).toBe(
    "public",
  );
});

test("rejects if the store can't be read, instead of reporting that there is no session", async () => {
  await SarvoSecureSession.storeSessionAsync(tokens);
  // A read failure must stay distinct from an empty store. If it were taken for "no session", a
  // migration would overwrite the newer session with old tokens, and requests would silently go
  // out as public.
  jest.spyOn(secureStore, "readSecret").mockRejectedValue(new Error("locked"));

  await expect(SarvoSecureSession.getSessionStateAsync()).rejects.toThrow("locked");
  await expect(SarvoSecureSession.migrateSessionAsync(tokens)).rejects.toThrow("locked");
  await expect(SarvoSecureSession.signRequestAsync(order)).rejects.toThrow("locked");
});
