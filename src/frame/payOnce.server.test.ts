import { sandboxControl, signInToSandbox, type SandboxAccount } from "../services/testing/sandbox";
import type { Outcome, Payment } from "./payOnce";

/** What the wallet really pays when replies are lost and the app is closed and opened again. */

// Expo refuses to be loaded twice in one page, which is what a restart does here.
jest.mock("expo", () => ({ requireOptionalNativeModule: () => null }));

const PATH = "/api/telecom/recharge";
const PRICE = 1020;
const PHONE = "771234567";

/** Restarts the app: only what was stored is still known. */
function startApp() {
  jest.resetModules();
  const { payOnce } = jest.requireActual<typeof import("./payOnce")>("./payOnce");
  const { readOpenOrders } =
    jest.requireActual<typeof import("../services/openOrders")>("../services/openOrders");
  const { workerRequest } = jest.requireActual<typeof import("../services/requests/workerRequest")>(
    "../services/requests/workerRequest",
  );
  const { storeAuthSessionAsync } = jest.requireActual<typeof import("../services/session/secureSession")>(
    "../services/session/secureSession",
  );

  const recharge = async (
    { unique_id }: SandboxAccount,
    phone: string,
    payment: Partial<Payment<object>> = {},
  ): Promise<Outcome | null> => {
    const scope = `account:${unique_id}` as const;
    const request = {
      phone,
      network: "ym",
      amount: 1000,
      rechargeMode: "recharge_standard",
      expectedWalletAmount: PRICE,
      settlementMode: "regional",
    };
    const [choice] = (await readOpenOrders(scope)).filter(({ subject }) => subject === phone);
    return payOnce({
      scope,
      service: "telecom",
      subject: phone,
      summary: { what: "شحن رصيد", price: `${PRICE} ر.ي` },
      request,
      choice,
      send: (order) => workerRequest(PATH, { ...order.request, client_trx_id: order.id }),
      show: () => true,
      ...payment,
    });
  };

  return {
    recharge,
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
    expect(await before.recharge(account, PHONE)).toMatchObject({ kind: "open" });

    const after = startApp();
    expect(await after.recharge(account, PHONE)).toMatchObject({ kind: "done", isResumed: true });
    expect(await after.balance()).toBe(10_000 - PRICE);

    await after.recharge(account, PHONE);
    expect(await after.balance()).toBe(10_000 - 2 * PRICE);
  },
);

it("pays once when the app was closed before the outcome could be seen", async () => {
  const show = jest.fn(() => new Promise<boolean>(() => undefined));
  void startApp().recharge(account, PHONE, { show });
  while (!show.mock.calls.length) await new Promise((resolve) => setTimeout(resolve, 20));
  const app = startApp();
  expect(await app.recharge(account, PHONE)).toMatchObject({ kind: "done", isResumed: true });
  expect(await app.balance()).toBe(10_000 - PRICE);
});

it("never lets the next account on this phone pay", async () => {
  const app = startApp();
  const next = await sandboxControl<SandboxAccount>("account", { balance: 10_000 });
  const signIn = await app.prepareSignIn(next);
  const show = jest.fn(() => true);
  const prepare = () => signIn().then(() => undefined);
  expect(await app.recharge(account, PHONE, { prepare, show })).toBeNull();
  expect(show).not.toHaveBeenCalled();
  expect(await app.balance()).toBe(10_000);
});

/** The access token has expired, and this many renewals fail. Each is sent twice. */
async function loseSession(renewals = 2) {
  const { phone } = account;
  await sandboxControl("expire", { phone });
  await sandboxControl("fault", { phone, path: "/api/auth/refresh", kind: "drop", times: 2 * renewals });
}

it("says that an order wasn't sent if that is certain, and places it again as a new one", async () => {
  const app = startApp();
  await loseSession();
  await app.balance().catch(() => undefined);
  const outcome = await app.recharge(account, PHONE);
  expect(outcome).toMatchObject({ kind: "refused", reply: { error: expect.stringMatching(/^لم يُرسل/) } });
  expect(await app.recharge(account, PHONE)).toMatchObject({ kind: "done", isResumed: false });
  expect(await app.balance()).toBe(10_000 - PRICE);
});

it("keeps the order open if the next try never reaches the server", async () => {
  const app = startApp();
  await breakNext("cut");
  await app.recharge(account, PHONE);
  await loseSession();
  expect(await app.recharge(account, PHONE)).toMatchObject({ kind: "open", reply: { retryable: true } });
  expect(await app.recharge(account, PHONE)).toMatchObject({ kind: "open", reply: { unsent: true } });
  await breakNext("html");
  expect(await app.recharge(account, PHONE)).toMatchObject({ kind: "open" });

  expect(await app.recharge(account, PHONE)).toMatchObject({ kind: "done" });
  expect(await app.balance()).toBe(10_000 - PRICE);
});

it("lets a refused order be placed again", async () => {
  const app = startApp();
  await sandboxControl("balance", { phone: account.phone, balance: 0 });
  expect(await app.recharge(account, PHONE)).toMatchObject({ kind: "refused" });
  await sandboxControl("balance", { phone: account.phone, balance: 10_000 });
  expect(await app.recharge(account, PHONE)).toMatchObject({ kind: "done" });
});

it.each([
  ["success", "done", 10_000 - PRICE, undefined],
  ["failed", "refused", 10_000, "لم تُنفَّذ العملية."],
])(
  "shows an order that was pending when its reply was lost, and ended with %s",
  async (result, kind, left, error) => {
    const app = startApp();
    const pendingPhone = "771234502";
    await breakNext("cut");
    await app.recharge(account, pendingPhone);
    expect(await app.recharge(account, pendingPhone)).toMatchObject({ kind: "pending", isResumed: true });
    await sandboxControl("settle", { phone: account.phone, result });
    const ended = { kind, isResumed: true, reply: { error } };
    expect(await app.recharge(account, pendingPhone)).toMatchObject(ended);
    expect(await app.balance()).toBe(left);
  },
);
