import type { ReplyEnvelope } from "./replies";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "./testing/sandbox";

// Expo refuses to be loaded twice in one page, which is what starting anew does here.
jest.mock("expo", () => ({ requireOptionalNativeModule: () => null }));

const PATH = "/api/telecom/recharge";
const PRICE = 1020;

/** The app as it starts anew: only what was stored is still known. */
function startApp() {
  jest.resetModules();
  const { paidAttempt, openPaidAttempt, forgetPaidAttempt } =
    jest.requireActual<typeof import("./paidAttempts")>("./paidAttempts");
  const { workerRequest } =
    jest.requireActual<typeof import("./requests/workerRequest")>("./requests/workerRequest");
  const { isUncertain } = jest.requireActual<typeof import("./replies")>("./replies");
  const { storeAuthSessionAsync } =
    jest.requireActual<typeof import("./session/secureSession")>("./session/secureSession");

  const send = ({ unique_id }: SandboxAccount, phone: string) =>
    paidAttempt(`account:${unique_id}`, phone, (client_trx_id) =>
      workerRequest(PATH, {
        client_trx_id,
        phone,
        network: "ym",
        amount: 1000,
        rechargeMode: "recharge_standard",
        expectedWalletAmount: PRICE,
        settlementMode: "regional",
      }),
    );

  return {
    send,
    paidAttempt,
    openPaidAttempt,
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
    isUncertain,
    balance: async () => ((await workerRequest("/api/auth/sync")).user as { balance: number }).balance,
    forget: ({ unique_id }: SandboxAccount, phone: string) =>
      forgetPaidAttempt(`account:${unique_id}`, phone),
    /** Pays and sees how it ended. */
    recharge: async (account: SandboxAccount, phone: string) => {
      const { reply, markSeen } = await send(account, phone);
      await markSeen();
      return reply;
    },
  };
}

const PHONE = "771234567";

let account: SandboxAccount;

beforeEach(async () => {
  account = await signInToSandbox({ balance: 10_000 });
});

const breakNext = (kind: string) => sandboxControl("fault", { phone: account.phone, path: PATH, kind });

it.each(["cut", "drop", "resend"])(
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
  await startApp().send(account, PHONE);
  const app = startApp();
  expect(await app.recharge(account, PHONE)).toMatchObject({ success: true, resumedAttempt: true });
  expect(await app.balance()).toBe(10_000 - PRICE);
});

it("tries an order again with the quote of its first try, also after a restart", async () => {
  const sent: string[] = [];
  const send = async (id: string, quote: string) => {
    sent.push(`${id} ${quote}`);
    return sent.length < 3 ? { success: false, network_error: true } : { success: true };
  };
  for (const quote of ["first", "second", "third", "fourth"]) {
    const { markSeen } = await startApp().paidAttempt("account:quoted", PHONE, send, { quote });
    await markSeen();
  }
  expect(new Set(sent.slice(0, 3)).size).toBe(1);
  expect(sent.map((order) => order.split(" ")[1])).toEqual(["first", "first", "first", "fourth"]);
});

it("asks after an open order for a day, and in the run that sent it whatever the clock says", async () => {
  const scope = "account:aged";
  const lose = async () => ({ success: false, network_error: true });
  const before = startApp();
  await before.paidAttempt(scope, PHONE, lose);
  const now = jest.spyOn(Date, "now").mockReturnValue(Date.now() + 24 * 60 * 60 * 1000);
  const isOpen = [before, startApp()].map(({ openPaidAttempt }) => openPaidAttempt(scope, PHONE));
  expect(await Promise.all(isOpen)).toEqual([expect.anything(), null]);
  now.mockRestore();
});

it("never lets the next person on the phone pay", async () => {
  const app = startApp();
  const next = await sandboxControl<SandboxAccount>("account", { balance: 10_000 });
  const signIn = await app.prepareSignIn(next);
  const [{ reply }] = await Promise.all([app.send(account, PHONE), signIn()]);
  expect(reply).toMatchObject({ success: false, session_changed: true });
  expect(await app.balance()).toBe(10_000);
});

it.each([
  [409, "CONFLICT", true],
  [423, "LOCKED", true],
  [425, "TOO_EARLY", true],
  [429, "TOO_MANY", true],
  [409, "out_of_stock", false],
  [422, "NOT_FOR_SALE", false],
])("after a first answer of %s %s the outcome is open: %s", async (status, code, isOpen) => {
  const { paidAttempt, openPaidAttempt, isUncertain } = startApp();
  const scope = `account:${account.unique_id}`;
  const refuse = async () => ({ success: false, status, code });
  const isAboutOrder = ({ code }: ReplyEnvelope) => code === "out_of_stock";
  const { reply, markSeen } = await paidAttempt(scope, PHONE, refuse, { isAboutOrder });
  await markSeen();
  expect(isUncertain(reply)).toBe(isOpen);
  expect((await openPaidAttempt(scope, PHONE)) !== null).toBe(isOpen);
});

it("takes an order whose call failed half-way for an open one", async () => {
  const { paidAttempt, isUncertain } = startApp();
  const { reply } = await paidAttempt("account:x", PHONE, () => Promise.reject(new Error("disk is full")));
  expect(isUncertain(reply)).toBe(true);
});

it("sends nothing whose id cannot be stored", async () => {
  const app = startApp();
  const { storage } = jest.requireActual<typeof import("../platform/storage")>("../platform/storage");
  const setItem = jest.spyOn(storage, "setItem").mockRejectedValue(new Error("database or disk is full"));
  expect(await app.recharge(account, PHONE)).toMatchObject({
    success: false,
    error: expect.stringMatching(/لم يُرسل/),
  });
  setItem.mockRestore();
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

it("takes an order for a new one once its outcome was learnt elsewhere", async () => {
  const app = startApp();
  await breakNext("cut");
  await app.recharge(account, PHONE);
  await app.forget(account, PHONE);
  await app.recharge(account, PHONE);
  expect(await app.balance()).toBe(10_000 - 2 * PRICE);
});
