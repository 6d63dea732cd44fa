import type { ReplyEnvelope } from "../services/replies";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "../services/testing/sandbox";
import type { Payment } from "./payOnce";

/** What the wallet really pays when replies are lost and the app is closed and opened again. */

// Expo refuses to be loaded twice in one page, which is what starting anew does here.
jest.mock("expo", () => ({ requireOptionalNativeModule: () => null }));

const PATH = "/api/telecom/recharge";
const PRICE = 1020;
const PHONE = "771234567";

/** The app as it starts anew: only what was stored is still known. */
function startApp() {
  jest.resetModules();
  const { payOnce } = jest.requireActual<typeof import("./payOnce")>("./payOnce");
  const { workerRequest } = jest.requireActual<typeof import("../services/requests/workerRequest")>(
    "../services/requests/workerRequest",
  );
  const { isUncertain } = jest.requireActual<typeof import("../services/replies")>("../services/replies");
  const { storeAuthSessionAsync } = jest.requireActual<typeof import("../services/session/secureSession")>(
    "../services/session/secureSession",
  );

  const recharge = async ({ unique_id }: SandboxAccount, phone: string, payment: Partial<Payment> = {}) => {
    const body = {
      phone,
      network: "ym",
      amount: 1000,
      rechargeMode: "recharge_standard",
      expectedWalletAmount: PRICE,
      settlementMode: "regional",
    };
    return payOnce({
      scope: `account:${unique_id}`,
      order: phone,
      price: `${PRICE} ر.ي`,
      isRetry: true,
      send: ({ id }) => workerRequest(PATH, { ...body, client_trx_id: id }),
      tell: () => true,
      ...payment,
    });
  };

  return {
    recharge,
    isUncertain: (reply: ReplyEnvelope | null) => isUncertain(reply),
    balance: async () => ((await workerRequest("/api/auth/sync")).user as { balance: number }).balance,
    /** What is left of a sign-in is to store its tokens. */
    prepareSignIn: async ({ phone, password }: SandboxAccount) => {
      const reply = await workerRequest("/api/auth/login", { phone, password, device_id: "test-phone" });
      return () =>
        storeAuthSessionAsync({
          accessToken: String(reply.token),
          sessionSecret: String(reply.session_secret),
          refreshToken: String(reply.refresh_token),
        });
    },
  };
}

let account: SandboxAccount;

beforeEach(async () => {
  account = await signInToSandbox({ balance: 10_000 });
});

const breakNext = (kind: string) => sandboxControl("fault", { phone: account.phone, path: PATH, kind });

it.each(["cut", "drop", "resend", "empty"])(
  "pays once for an order whose reply was lost (%s), also after a restart",
  async (kind) => {
    await breakNext(kind);
    const before = startApp();
    expect(before.isUncertain(await before.recharge(account, PHONE))).toBe(true);

    const after = startApp();
    expect(await after.recharge(account, PHONE)).toMatchObject({ success: true });
    expect(await after.balance()).toBe(10_000 - PRICE);

    await after.recharge(account, PHONE);
    expect(await after.balance()).toBe(10_000 - 2 * PRICE);
  },
);

it("pays once when the app was closed before the outcome could be seen", async () => {
  const tell = jest.fn(() => new Promise<boolean>(() => undefined));
  void startApp().recharge(account, PHONE, { tell });
  while (!tell.mock.calls.length) await new Promise((resolve) => setTimeout(resolve, 20));
  const app = startApp();
  expect(await app.recharge(account, PHONE)).toMatchObject({ success: true, resumedAttempt: true });
  expect(await app.balance()).toBe(10_000 - PRICE);
});

it("never lets the next person on the phone pay", async () => {
  const app = startApp();
  const next = await sandboxControl<SandboxAccount>("account", { balance: 10_000 });
  const signIn = await app.prepareSignIn(next);
  const tell = jest.fn(() => true);
  expect(await app.recharge(account, PHONE, { prepare: signIn, tell })).toBeNull();
  expect(tell).not.toHaveBeenCalled();
  expect(await app.balance()).toBe(10_000);
});

it("keeps the id through a try that never reached the order, which stays uncertain", async () => {
  const app = startApp();
  await breakNext("cut");
  await app.recharge(account, PHONE);
  await sandboxControl("expire", { phone: account.phone });
  await sandboxControl("fault", { phone: account.phone, path: "/api/auth/refresh", kind: "drop" });
  const turnedAway = await app.recharge(account, PHONE);
  expect(turnedAway).toMatchObject({ retryable: true });
  expect(app.isUncertain(turnedAway)).toBe(true);
  await breakNext("html");
  expect(app.isUncertain(await app.recharge(account, PHONE))).toBe(true);

  expect(await app.recharge(account, PHONE)).toMatchObject({ success: true });
  expect(await app.balance()).toBe(10_000 - PRICE);
});

it("lets a refused order be tried anew", async () => {
  const app = startApp();
  await sandboxControl("balance", { phone: account.phone, balance: 0 });
  expect(await app.recharge(account, PHONE)).toMatchObject({ success: false });
  await sandboxControl("balance", { phone: account.phone, balance: 10_000 });
  expect(await app.recharge(account, PHONE)).toMatchObject({ success: true });
});

it("sends a doubly pressed order once, and other orders beside it", async () => {
  const app = startApp();
  const [first, second] = await Promise.all([
    app.recharge(account, PHONE),
    app.recharge(account, PHONE),
    app.recharge(account, "771234511"),
  ]);
  expect(second).toBe(first);
  expect(await app.balance()).toBe(10_000 - 2 * PRICE);
});
