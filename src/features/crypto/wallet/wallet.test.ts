/*
 * Tests the wallet's requests, cache, error texts and payment states, mostly against a sandbox
 * server. Before each test a new account signs in and API.workerRequest is spied on, so that a
 * test can tell a cached answer from a new request by counting calls. The sandbox is also told to
 * delay or cut replies and to change balances. The last tests check pure functions with tables of
 * replies and need no request of their own.
 */
import { waitFor } from "@testing-library/react";
import { storage } from "../../../platform/storage";
import { API } from "../../../services/api";
import { notifyMovedMoney } from "../../../services/operations/mutations";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "../../../services/testing/sandbox";
import { paymentState } from "../payments/paymentState";
import { CryptoWalletError, cryptoErrorMessage, refusesOrder, sendCryptoErrorMessage } from "./errors";
import {
  createCryptoV2Deposit,
  createCryptoV2FxQuote,
  createCryptoV2RequestId,
  executeCryptoV2Fx,
} from "./orders";
import {
  getCryptoV2Balances,
  getCryptoV2Operation,
  getCryptoV2Operations,
  getCryptoV2Services,
} from "./queries";
import { normalizeOperations } from "./records";

let account: SandboxAccount;
let requests: jest.SpyInstance;

/**
 * Storing the id makes this account the current one. The test with two accounts writes the same
 * entry to switch back to the first.
 */
async function signIn() {
  account = await signInToSandbox();
  await storage.setItem("@sarvo_user_info", JSON.stringify({ id: account.id }));
}

/**
 * Matches the start of the path, so "operation" would count requests for "operations" too.
 */
const countRequests = (path: string) =>
  requests.mock.calls.filter(([address]) => String(address).startsWith(`/api/crypto/v2/${path}`)).length;

/**
 * Makes a whole exchange from dollars to rials, with a new request id each time, so two calls are
 * two orders.
 */
async function exchange(amount: string) {
  const { token } = await createCryptoV2FxQuote({ direction: "usd_to_yer", amount });
  return executeCryptoV2Fx({
    quoteToken: String(token),
    clientRequestId: await createCryptoV2RequestId("fx"),
  });
}

beforeEach(async () => {
  await signIn();
  // The spy still calls the real function. It is set after signing in, so the sign-in isn't
  // counted.
  requests = jest.spyOn(API, "workerRequest");
});

afterEach(() => jest.restoreAllMocks());

test("all screens together load the balances once a minute, and again if forced", async () => {
  // Both calls start before either has an answer, so they must share one request.
  const [first, second] = await Promise.all([getCryptoV2Balances(), getCryptoV2Balances()]);
  expect(first).toEqual({ region: "south", yer: "250000", usdAvailable: "40", usdReserved: "5" });
  expect(second).toEqual(first);
  await getCryptoV2Balances();
  expect(countRequests("balances")).toBe(1);
  await getCryptoV2Balances({ force: true });
  expect(countRequests("balances")).toBe(2);

  const now = Date.now();
  // Moves the clock 61 seconds on, just past the minute for which an entry is valid.
  jest.spyOn(Date, "now").mockReturnValue(now + 61_000);
  await getCryptoV2Balances();
  expect(countRequests("balances")).toBe(3);
});

test("cached balances from before the app's start aren't used, as a deposit may have been paid since", async () => {
  // At 55 seconds old the entry would still be within its minute, so age alone can't be why it is
  // ignored.
  const beforeStart = { value: { yer: "1" }, savedAt: Date.now() - 55_000 };
  await storage.setItem(`@sarvo_crypto_v2_cache_v4:${account.id}:balances`, JSON.stringify(beforeStart));
  expect(await getCryptoV2Balances()).toMatchObject({ yer: "250000" });
});

test("an account finds its own entries after another one was signed in", async () => {
  await getCryptoV2Services("deposit");
  const first = account;
  await signIn();
  await getCryptoV2Services("deposit");
  await storage.setItem("@sarvo_user_info", JSON.stringify({ id: first.id }));
  await getCryptoV2Services("deposit");
  // One request for each account. The third call finds the first account's entry, which the second
  // account's sign-in has left in place.
  expect(countRequests("services/deposit")).toBe(2);
});

test("an exchange replaces the cached balances, with or without new ones in its reply", async () => {
  await getCryptoV2Balances();
  // 40 dollars less 10 leaves 30.
  expect(await exchange("10")).toMatchObject({ balances: { usdAvailable: "30" } });
  expect(await getCryptoV2Balances()).toMatchObject({ usdAvailable: "30", yer: "255300" });
  // Still the one request from the start of the test: the new balances came from the exchange's
  // own reply.
  expect(countRequests("balances")).toBe(1);

  // Slows the next balance read, so that it overlaps the second exchange.
  await sandboxControl("fault", {
    path: "/api/crypto/v2/balances",
    kind: "delay",
    delayMs: 600,
    phone: account.phone,
  });
  const late = getCryptoV2Balances({ force: true });
  expect((await exchange("3")).balances).toBeUndefined();
  await late;
  // 30 less 3 leaves 27. The slow read was started before the exchange, and its answer must not
  // stay in the cache as the current balance.
  expect(await getCryptoV2Balances()).toMatchObject({ usdAvailable: "27" });
});

test("spending rials elsewhere in the app refreshes the wallet's balance", async () => {
  await getCryptoV2Balances();
  await sandboxControl("balance", { phone: account.phone, balance: 1000 });
  notifyMovedMoney("/api/customer-transfers/execute", "");
  // Repeated until it holds, since nothing here can be awaited to learn when the cache has been
  // cleared.
  await waitFor(async () => expect(await getCryptoV2Balances()).toMatchObject({ yer: "1000" }));
});

test("a deposit that was paid meanwhile refreshes the balance", async () => {
  const deposit = { amountUsd: "5", currency: "usdt", network: "tron" };
  const clientRequestId = await createCryptoV2RequestId("deposit");
  const { checkoutUrl, replayed } = await createCryptoV2Deposit({ ...deposit, clientRequestId });
  // The same id again must return the first payment page and not open a second deposit.
  expect(await createCryptoV2Deposit({ ...deposit, clientRequestId })).toMatchObject({
    checkoutUrl,
    replayed: true,
  });
  expect(replayed).toBe(false);
  const [open] = (await getCryptoV2Operations()).crypto;
  // Puts the balance from before the payment in the cache, which the last step needs to show that
  // it is replaced.
  expect(await getCryptoV2Balances()).toMatchObject({ usdAvailable: "40" });

  const { origin, searchParams } = new URL(checkoutUrl);
  const token = searchParams.get("token");
  // Pays directly at the sandbox, past the app's own API, so the app can't know of it yet.
  await fetch(`${origin}/sandbox/deposit/pay`, { method: "POST", body: JSON.stringify({ token }) });
  expect(await getCryptoV2Operation(open?.id, { force: true })).toMatchObject({ status: "completed" });
  // Read without force: loading the completed operation must have dropped the cached 40, and 40
  // plus 5 is 45.
  expect(await getCryptoV2Balances()).toMatchObject({ usdAvailable: "45" });
});

test("a deposit whose reply was lost is listed", async () => {
  // Caches an empty list. The deposit can show up at the end of the test only if the failed call
  // has dropped that list.
  expect((await getCryptoV2Operations()).crypto).toEqual([]);
  await sandboxControl("fault", { path: "/api/crypto/v2/deposit", kind: "cut", phone: account.phone });
  const clientRequestId = await createCryptoV2RequestId("deposit");
  const deposit = { amountUsd: "5", currency: "USDT", network: "TRON", clientRequestId };
  await expect(createCryptoV2Deposit(deposit)).rejects.toThrow("تعذر إنشاء صفحة الدفع.");
  expect((await getCryptoV2Operations()).crypto).toHaveLength(1);
});

test("a deposit without a payment page fails and isn't listed", async () => {
  const clientRequestId = await createCryptoV2RequestId("deposit");
  const deposit = { amountUsd: "5", currency: "DOGE", network: "DOGE", clientRequestId };
  // Turns the rejection into a value, so that its message can be checked.
  const error: unknown = await createCryptoV2Deposit(deposit).catch((reason: unknown) => reason);
  expect(cryptoErrorMessage(error)).toMatch(/لم تبدأ عملية الدفع/);
  expect((await getCryptoV2Operations()).crypto).toEqual([]);
});

test.each(["short", "with space", "dot.dot.dot", ""])(
  "no request is made for the operation id %j",
  async (id) => {
    await expect(getCryptoV2Operation(id)).rejects.toThrow("crypto_operation_not_found");
    // The id must be rejected before the API is called.
    expect(requests).not.toHaveBeenCalled();
  },
);

test("a reply that reports a failure or is empty throws", async () => {
  // The field is there but has no amounts, which are then read as "0" and not as a failure.
  const reply = requests.mockResolvedValue({ balances: {} });
  await expect(getCryptoV2Balances({ force: true })).resolves.toMatchObject({ usdAvailable: "0" });
  // The first four have neither the field nor a sign of success; the last reports its failure.
  // Force keeps an earlier answer from being used instead.
  for (const failed of [{}, { RC: "0" }, { RC: null }, { RC: "" }, { success: false, RC: 1 }]) {
    reply.mockResolvedValue(failed);
    await expect(getCryptoV2Balances({ force: true })).rejects.toThrow("تعذر تحميل الأرصدة.");
  }
});

/**
 * A complete refusal for lack of money. The table below changes its texts to show when they are no
 * longer accepted.
 */
const noMoney = {
  error: "رصيدك لا يكفي",
  message: "رصيدك لا يكفي",
  code: "INSUFFICIENT_BALANCE",
  publicErrorCode: "USER_INSUFFICIENT_BALANCE",
  errorOrigin: "user_wallet",
};

// The third value tells whether the reply refuses the order itself. "constructor" is a name that
// every plain object inherits, and it must not be found as an error text.
test.each([
  [noMoney, "رصيدك لا يكفي", true],
  [{ ...noMoney, message: "أخرى" }, "بديل", false],
  [{ ...noMoney, error: "No money", message: "No money" }, "بديل", false],
  [{ error: "تعذر الاتصال بالخدمة" }, "بديل", false],
  [{ error: "constructor" }, "بديل", false],
  [{ error: "crypto_send_disabled" }, "الإرسال متوقف مؤقتًا.", true],
  [{ error: "crypto_send_fee_changed" }, "تغيرت رسوم الشبكة. أعد حساب التكلفة ثم أكد الإرسال من جديد.", true],
  [{ error: "current_password_invalid" }, "كلمة المرور الحالية غير صحيحة.", true],
  [{ error: "crypto_v2_send_insufficient_usd_or_conflict" }, "رصيد الدولار غير كافٍ.", true],
])("the refusal %j is shown as %j", (reply, shown, isAboutOrder) => {
  expect(sendCryptoErrorMessage(new CryptoWalletError("", reply), "بديل")).toBe(shown);
  expect(refusesOrder(reply)).toBe(isAboutOrder);
});

// An uncertain payment is pending until its operation has a final status: with "FAILED", in
// capitals, it is done.
test.each([
  [{ error: "crypto_v2_send_insufficient_usd_or_conflict", httpStatus: 409 }, "refused"],
  [{ ...noMoney, httpStatus: 409 }, "refused"],
  [{ error: "current_password_invalid", httpStatus: 403 }, "refused"],
  [{ httpStatus: 429 }, "open"],
  [{ paid: { uncertain: true } }, "pending"],
  [{ paid: { uncertain: true, operation: { status: "FAILED" } } }, "done"],
])("after %j the payment is %s", (reply, state) => {
  expect(paymentState(reply)).toBe(state);
});

test("deposits without a payment page are left out, but not sends", () => {
  const crypto = [
    { id: "1", direction: "deposit", status: "creating" },
    { id: "2", direction: "deposit", status: "submission_unknown", checkout_url: "https://pay.example" },
    { id: "3", direction: "deposit", status: "awaiting_payment" },
    { id: "4", direction: "send", status: "submission_unknown" },
  ];
  // Only the first is left out. The second has a page, the third has a status that is always
  // shown, and the fourth is a send.
  expect(normalizeOperations({ crypto }).crypto.map(({ id }) => id)).toEqual(["2", "3", "4"]);
});
