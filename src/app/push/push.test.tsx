/*
 * Tests push registration at three levels against the sandbox: the bare registration object, the
 * whole `AppProvider` through sign-outs and sign-ins, and the hook with its offer. Calls of
 * `updatePushToken` are counted to tell whether the phone was registered. Storage outlives the
 * registration objects and hooks created here, so a new object or a new mount plays the part of an
 * app restart.
 */
import { act, renderHook, screen, waitFor } from "@testing-library/react";
import { useApp } from "../../frame/AppContext";
import { alertQueue } from "../../platform/alert";
import { storage } from "../../platform/storage";
import { changeSandboxSettings } from "../../platform/web/sandboxControls";
import { getReadableDeviceName } from "../../services/account/deviceIdentity";
import { API } from "../../services/api";
import type { UserInfo } from "../../services/account/userInfo";
import { getAccountScope } from "../../services/session/accountScope";
import { sandboxControl, signInToSandbox } from "../../services/testing/sandbox";
import { noteUserAction } from "../../ui/attention";
import { AppProvider } from "../AppProvider";
import { createPushRegistration } from "./pushRegistration";
import { usePushRegistration } from "./usePushRegistration";

/**
 * The same span as the renewal time in the registration code, so a record of this age is due
 * again.
 */
const WEEK = 604_800_000;
/**
 * A spy without a replacement still calls the real method, so the sandbox answers and the calls
 * are merely counted.
 */
const updatePushToken = jest.spyOn(API, "updatePushToken");

/**
 * Builds a new registration object, whose memory of earlier registrations is empty, and gives it
 * the scope that the hook would set.
 */
async function signIn() {
  const account = await signInToSandbox();
  const registration = createPushRegistration();
  registration.setScope(getAccountScope(account));
  return { account, registration };
}

beforeEach(() => {
  changeSandboxSettings({ notificationPermission: "granted" });
  updatePushToken.mockClear();
});

describe("registration", () => {
  it("sends one request for simultaneous calls, and another after a week or when forced", async () => {
    const { account, registration } = await signIn();
    const { registerCurrentPushToken: register } = registration;
    // The second call comes while the first is running and gets the same promise, hence the
    // identical object below.
    const [first, second] = await Promise.all([register(), register()]);
    expect(first).toMatchObject({ pushToken: expect.any(String), deviceName: getReadableDeviceName() });
    expect(second).toBe(first);
    expect(updatePushToken).toHaveBeenCalledTimes(1);

    // The record is fresh now, so nothing is sent and the result is null.
    expect(await register()).toBeNull();
    expect(updatePushToken).toHaveBeenCalledTimes(1);

    expect(await register({ force: true })).toEqual(first);
    await storage.setItem("@sarvo_auth_push_token_synced_at_v1", String(Date.now() - WEEK));
    // The old object still remembers the recent registration in memory and would refuse despite
    // the changed record; a new one has only the storage to go by. That makes three requests: the
    // first, the forced one and this one.
    const afterRestart = createPushRegistration();
    afterRestart.setScope(getAccountScope(account));
    expect(await afterRestart.registerCurrentPushToken()).toEqual(first);
    expect(updatePushToken).toHaveBeenCalledTimes(3);
  });

  it("registers the next account on the same phone, and drops a registration that is still running at a sign-out", async () => {
    const first = await signIn();
    await first.registration.registerCurrentPushToken();
    const { registration } = await signIn();
    // Not awaited, so that the scope changes while the registration waits for its first reads.
    const overtaken = registration.registerCurrentPushToken();
    registration.setScope("");
    expect(await overtaken).toBeNull();

    const next = await signIn();
    expect(await next.registration.registerCurrentPushToken()).not.toBeNull();
  });

  it("asks for the permission only with requestPermission", async () => {
    changeSandboxSettings({ notificationPermission: "undetermined" });
    const { registration } = await signIn();
    // This attempt ends without a token and writes no record, so the next call isn't held back as
    // too early.
    expect(await registration.registerCurrentPushToken()).toBeNull();
    expect(await registration.registerCurrentPushToken({ requestPermission: true })).not.toBeNull();
  });
});

it("the phone is registered again when the same agent signs in after a sign-out or a refused session", async () => {
  const { phone, password } = await signInToSandbox();
  const { result } = renderHook(useApp, { wrapper: AppProvider });
  const signInAgain = async () => {
    const { user, token } = await API.authLogin(phone, password, "test-phone");
    await result.current.login(user as UserInfo, token as string);
  };
  // The offer waits 900 ms after a sign-in before it registers, which leaves too little of the
  // usual one-second limit of `waitFor`.
  const registration = () =>
    waitFor(() => expect(updatePushToken).toHaveBeenCalledTimes(1), { timeout: 5_000 });
  await registration();
  const { logout, logoutAfter } = result.current;
  const endByServer = async () => {
    // Subscribed before the request, so that an alert raised during it isn't missed.
    const alert = new Promise<void>((resolve) => alertQueue.subscribe(resolve));
    await sandboxControl("refuse-session", { phone });
    // The refusal shows only when a request is made; which request it is doesn't matter here.
    await API.getOrCreateReferralCode();
    await alert;
  };
  for (const signOut of [logout, () => logoutAfter(async () => true), endByServer]) {
    // Cleared in each round, so that the expected single call belongs to the new sign-in.
    updatePushToken.mockClear();
    await act(signOut);
    await act(signInAgain);
    await registration();
  }
});

describe("after a sign-in", () => {
  const OFFER = "تفعيل الإشعارات";
  const readStorage = jest.spyOn(storage, "getItem");
  /** Resolves when the app has decided whether to offer notifications. */
  async function decision() {
    // Looks for the read of the offer's mark, which comes right before the decision to show the
    // alert.
    const lookUp = () => readStorage.mock.calls.findIndex(([key]) => key.includes("notification_prompted"));
    await waitFor(() => expect(lookUp()).not.toBe(-1));
    // Waits for that very read to finish inside `act`, so that an alert that follows from it would
    // be rendered before the test looks for it.
    await act(() => readStorage.mock.results[lookUp()]?.value as Promise<void>);
    // Lets the next call wait for a new read instead of finding this one.
    readStorage.mockClear();
  }
  const renderFor = (user: UserInfo) =>
    renderHook((userInfo: UserInfo) => usePushRegistration({ appReady: true, isAuth: true, userInfo }), {
      initialProps: user,
    });

  it("offers notifications at the next start if the agent has begun something meanwhile", async () => {
    changeSandboxSettings({ notificationPermission: "undetermined" });
    const { account } = await signIn();
    const { unmount } = renderFor({ ...account });
    // Comes after the hook has captured the user's attention but before the delay ends, so the
    // offer finds the user busy.
    noteUserAction();
    await decision();
    expect(screen.queryByText(OFFER)).toBeNull();
    unmount();
    // The withheld offer left no mark in storage, so a new mount makes it again.
    renderFor({ ...account });
    const refusal = await screen.findByText("ليس الآن");
    act(() => refusal.click());
  });

  it("offers notifications once per account, even if the balance changes meanwhile", async () => {
    changeSandboxSettings({ notificationPermission: "undetermined" });
    const { account } = await signIn();
    const { rerender, unmount } = renderFor({ ...account, balance: 1 });
    // A new user object with the same scope must not restart the effect; `findByText` below would
    // also fail if two alerts were shown.
    rerender({ ...account, balance: 2 });
    const consent = await screen.findByText("تفعيل");
    expect(screen.getByText(OFFER)).toBeTruthy();
    act(() => consent.click());
    await waitFor(() => expect(updatePushToken).toHaveBeenCalledTimes(1));
    unmount();
    readStorage.mockClear();

    // A denied permission doesn't end the offer early, so it is the stored mark that must prevent
    // a second alert.
    changeSandboxSettings({ notificationPermission: "denied" });
    renderFor({ ...account });
    await decision();
    expect(screen.queryByText(OFFER)).toBeNull();
  });
});
