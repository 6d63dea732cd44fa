/*
 * Tests the sign-in hook from the filled form to the alert on the screen, with a sandbox account
 * and faults placed in storage or in the transport. `signIn` starts the attempt without waiting
 * for its end, so each test waits for the alert's text before it checks anything else.
 */
import { act, renderHook, screen } from "@testing-library/react";
import { storage } from "../../../platform/storage";
import { AUTH_FIRST_OPEN_SEEN_KEY } from "../../../services/account/constants";
import { API } from "../../../services/api";
import { CONFIG } from "../../../services/requests/config";
import * as transport from "../../../services/requests/fetchWithTimeout";
import { sandboxControl, type SandboxAccount } from "../../../services/testing/sandbox";
import { useSignIn } from "./useSignIn";

// Without this mark the hook would take the run for a first start and switch to the registration.
beforeAll(() => storage.setItem(AUTH_FIRST_OPEN_SEEN_KEY, "1"));
afterEach(() => jest.restoreAllMocks());

async function signIn() {
  const { phone, password } = await sandboxControl<SandboxAccount>("account");
  const onLoginSuccess = jest.fn(async () => {});
  const { result } = renderHook(() => useSignIn(onLoginSuccess));
  // Needs an `act` of its own: `handleMainSubmit` reads the form of the latest render, so the
  // values must be rendered before it is called.
  act(() => result.current.change({ phone, password }));
  act(() => result.current.handleMainSubmit());
  return onLoginSuccess;
}

it("asks the user to free storage if the session can't be stored", async () => {
  // Taken before the spy replaces it, so that other keys can still be written.
  const { setItem } = storage;
  jest.spyOn(storage, "setItem").mockImplementation(async (key, value) => {
    // Just the user's entry fails, as on a full phone, after the service has accepted the login.
    if (key === CONFIG.USER_INFO_KEY) throw new Error("database or disk is full");
    return setItem(key, value);
  });
  const onLoginSuccess = await signIn();
  await screen.findByText(/احذف من الهاتف صورًا أو فيديوهات لا تحتاجها/);
  expect(onLoginSuccess).not.toHaveBeenCalled();
  // A login that couldn't be stored must not leave half a session behind.
  expect(await API.hasSession()).toBe(false);
});

it("doesn't mention the operations log after a time-out, as it can't be opened yet", async () => {
  // Failing at the lowest level keeps the real handling of time-outs in the test, including the
  // choice of text in `refusalText`.
  jest.spyOn(transport, "fetchWithTimeout").mockRejectedValue(new transport.RequestTimeoutError());
  await signIn();
  await screen.findByText(/تحقق من الإنترنت/);
  expect(screen.queryByText(/سجل العمليات/)).toBeNull();
});
