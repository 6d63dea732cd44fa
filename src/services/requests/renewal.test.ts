/*
 * Tests the renewal of the session's tokens against the sandbox, with `fetch` replaced for single
 * replies. Each test signs in afresh, queues the server's reply and calls `refreshAuthSession`.
 * What may happen while the reply is under way, such as a sign-out, runs inside the mocked
 * `fetch`, so its order is certain.
 */
import {
  clearAuthSessionAsync,
  getAuthSessionStateAsync,
  isDefinitiveSessionRejection,
  storeAuthSessionAsync,
} from "../session/secureSession";
import { signInToSandbox } from "../testing/sandbox";
import { refreshAuthSession } from "./renewal";

/**
 * Has no refresh token, so `sendRenewal` stores the pair with `keepExistingRefresh` set.
 */
const TOKENS = JSON.stringify({ success: true, token: "new", session_secret: "new" });
const REFUSAL = JSON.stringify({ success: false, RC: 24 });

/** The server's reply to the renewal arrives once `meanwhile` has ended. */
function answer(body: string, status: number, meanwhile?: () => Promise<unknown>) {
  // Replaces one call only; a later `fetch` goes through to the real one.
  jest.spyOn(globalThis, "fetch").mockImplementationOnce(async () => {
    await meanwhile?.();
    return new Response(body, { status });
  });
}

beforeEach(() => signInToSandbox());

afterEach(() => {
  jest.restoreAllMocks();
});

it("keeps the refresh token if the server sends no new one", async () => {
  answer(TOKENS, 200);
  expect(await refreshAuthSession()).toMatchObject({ success: true });
  expect(await getAuthSessionStateAsync()).toMatchObject({ accessToken: "new", hasRefreshToken: true });
});

it("renews the tokens of a sign-in that is still being stored, not those of the previous account", async () => {
  answer(TOKENS, 200);
  // Not awaited: the renewal has to start while these tokens are still being stored.
  void storeAuthSessionAsync({ accessToken: "a", sessionSecret: "b", refreshToken: "of-the-next-account" });
  await refreshAuthSession();
  expect(jest.mocked(fetch).mock.lastCall?.[1]?.body).toContain("of-the-next-account");
});

it("stores nothing if the agent signs out meanwhile", async () => {
  // The sign-out ends before the reply arrives, so the valid tokens in it belong to a session that
  // is gone.
  answer(TOKENS, 200, clearAuthSessionAsync);
  expect(await refreshAuthSession()).toMatchObject({ success: false, session_changed: true });
  expect(await getAuthSessionStateAsync()).toMatchObject({ hasSession: false });
});

it.each([
  ["a web page with status 403", "<html>", 403, undefined],
  ["a refusal after another account has signed in", REFUSAL, 401, signInToSandbox],
])("doesn't end the session on %s", async (_, body, status, meanwhile) => {
  answer(body, status, meanwhile);
  expect(isDefinitiveSessionRejection(await refreshAuthSession())).toBe(false);
});
