/*
 * Pays orders against the sandbox server and checks what the sheet was shown, what the wallet lost
 * and who owes what. Most cases lose a request or a reply first, then pay again for the same
 * number and answer the question about the earlier order. Together they hold `payTelecomOrder` to
 * its main promises: a resumed order is charged once and at its own price, and a debt stays with
 * the right customer. Each test must call `signIn` first, as it sets the shared `account` and
 * empties `shown`.
 */
import { waitFor } from "@testing-library/react";
import { storage } from "../../../platform/storage";
import { pressInAlert } from "../../../platform/testing/pressInAlert";
import { API } from "../../../services/api";
import { readOpenOrders } from "../../../services/openOrders";
import { getAccountScope } from "../../../services/session/accountScope";
import {
  sandboxBalance,
  sandboxControl,
  signInToSandbox,
  type SandboxAccount,
} from "../../../services/testing/sandbox";
import { asList, asRecord } from "../../../lib/values";
import { aggregateLedgerCustomers } from "../../debts/model/summaries";
import { loadDebtLedger } from "../../debts/store";
import { getQuickRechargeResponseMessage } from "../quick/quickRechargeRules";
import { loadOpenCreditSales } from "../../debts/openSales/openCreditSales";
import type { OrderOutcome, TelecomOutcome } from "./outcome";
import { payTelecomOrder } from "./payOrder";
import type { TelecomOrderRequest } from "./request";

let account: SandboxAccount;
let shown: TelecomOutcome[];
/**
 * The cast holds only for orders that were sent. The test of an unsent order reads `shown` itself.
 */
const lastShown = () => shown.at(-1) as OrderOutcome;

/**
 * The balance of 10,000 is the base of the sums below, so a charge shows up as the difference from
 * it.
 */
async function signIn(region: "south" | "north" = "south"): Promise<void> {
  account = await signInToSandbox({ region, balance: 10_000 });
  await storage.setItem("@sarvo_user_info", JSON.stringify({ unique_id: account.unique_id }));
  shown = [];
}

const RECHARGE: TelecomOrderRequest = {
  network: "ym",
  phone: "771234500",
  amount: 1000,
  baseAmount: 1000,
  serviceName: "سداد رصيد",
  payFromMobileBalance: false,
  settlementMode: "regional",
  policyRevision: 1,
  expectedWalletAmount: 1020,
  rechargeMode: "recharge_standard",
};
/**
 * The same recharge at a north rate of 0.3: 1020 × 0.3 = 306.
 */
const THROUGH_NORTH = { ...RECHARGE, settlementMode: "south_to_north", expectedWalletAmount: 306 };

type Details = Partial<Parameters<typeof payTelecomOrder>[0]>;
/**
 * The details are spread last, so a test can replace `isWanted` to play a sheet that was closed.
 * By default the sheet stays open and nothing is sold on credit.
 */
const pay = (request: TelecomOrderRequest, details: Details = {}) =>
  payTelecomOrder({
    scope: getAccountScope(account),
    request,
    isWanted: () => true,
    show: (outcome) => shown.push(outcome),
    ...details,
  });

const owes = (customerName: string, amount = 1020) => ({ debtor: { customerName, amount } });
const debtors = async () =>
  aggregateLedgerCustomers(await loadDebtLedger()).map(({ name, balance }) => [name, balance]);

/** Answers the question which order is meant. */
const answer = (button: string) => pressInAlert("طلب سابق لم تتأكد نتيجته", button);

/** The next order doesn't reach the server, or its reply doesn't reach the phone. */
function lose(kind: "request" | "reply") {
  // Both calls are spied on, because the helper doesn't know whether the next order is a recharge
  // or a package. The spy that is used puts the real call back, so a later order reaches the
  // sandbox again.
  for (const call of ["telecomRecharge", "telecomPackage"] as const) {
    const send = API[call];
    const spy = jest.spyOn(API, call).mockImplementationOnce(async (order) => {
      // With "reply" the server has carried out the order before the phone sees a network error;
      // with "request" it never hears of it. The phone gets the same answer in both cases.
      if (kind === "reply") await send(order);
      spy.mockRestore();
      return { success: false, network_error: true };
    });
  }
}

// Without this, a spy such as the failing `storage.setItem` would carry over and break the next
// `signIn`.
afterEach(() => jest.restoreAllMocks());

test.each(["request", "reply"] as const)(
  "a recharge through the north whose %s was lost is resumed at its own price, which the form's customer owes",
  async (lost) => {
    await signIn();
    lose(lost);
    await pay(THROUGH_NORTH);
    // The form now holds a regional order for 1020, while the lost one went through the north for
    // 306. Resuming must send the lost request unchanged.
    const resumed = pay(RECHARGE, owes("سالم"));
    const question = await answer("متابعة السابق");
    expect(question).toMatch(/عبر الشمال.*306/);
    // The log of operations has an entry for the number only if the lost order did reach the
    // server.
    expect(question.includes("آخر ما في سجل العمليات للرقم نفسه")).toBe(lost === "reply");
    await resumed;
    expect(lastShown()).toMatchObject({ kind: "done", isResumed: true });
    expect(lastShown().order.request).toEqual(THROUGH_NORTH);
    expect(await sandboxBalance()).toBe(10_000 - 306);
    // The typed debt of 1020 belonged to the form's order. The resumed one has another price, so
    // the customer owes the 306 that the wallet paid.
    expect(await debtors()).toEqual([["سالم", 306]]);
  },
);

test("the question about a lost order that was refunded doesn't call it successful", async () => {
  await signIn();
  const request = { ...RECHARGE, phone: "771234502" };
  lose("reply");
  await pay(request);
  await sandboxControl("settle", { phone: account.phone, result: "failed" });
  const next = pay(request);
  // The agent goes back here, so the second payment ends without sending anything.
  expect(await answer("رجوع")).toMatch(/آخر ما في سجل العمليات.*مسترجعة/);
  await next;
});

test("a lost package is paid as it was confirmed, by the wallet or by the line, also if it is renewed by now", async () => {
  await signIn();
  const { packages } = asRecord(await API.getTelecomCatalog());
  // Takes the first "ym" package, in whichever group of the catalogue it stands, so the test
  // doesn't depend on a certain offer.
  const [pkg] = Object.values(asRecord(asRecord(packages).ym))
    .flatMap(asList)
    .map(asRecord);
  const price = Number(pkg?.price);
  const byWallet: TelecomOrderRequest = {
    ...RECHARGE,
    amount: Number(pkg?.providerAmount),
    expectedWalletAmount: price,
    offerId: String(pkg?.offerId),
    actionType: "activate",
  };
  // An order paid from the line's balance carries no wallet price, so the field is removed and not
  // set to 0.
  const { expectedWalletAmount: _, ...unpriced } = byWallet;
  const byLine = { ...unpriced, payFromMobileBalance: true, actionType: "renew" };

  lose("request");
  await pay(byLine);
  const first = pay(byWallet, owes("سالم", price));
  expect(await answer("متابعة السابق")).toContain("من رصيد الشريحة");
  await first;
  // The resumed order was paid from the line, so the wallet keeps its 10,000 and no debt arises,
  // although the form's order was a sale on credit.
  expect(await sandboxBalance()).toBe(10_000);
  expect(await debtors()).toEqual([]);

  // Now the other way round: the lost order is the wallet's, and the form asks for payment from
  // the line. The wallet must still be charged.
  lose("request");
  await pay(byWallet);
  const second = pay(byLine);
  await answer("متابعة السابق");
  await second;
  expect(await sandboxBalance()).toBe(10_000 - price);
});

test.each([
  ["paid", "771234500", [["سالم", 1020]], []],
  ["lost", "771234508", [], ["سالم"]],
  ["refused", "771234509", [], ["سالم"]],
])(
  "if the sheet closes before its order is %s, order and debt aren't forgotten",
  async (_, phone, debts, asked) => {
    await signIn();
    const scope = getAccountScope(account);
    const sent = jest.spyOn(API, "telecomRecharge");
    // The sheet counts as closed from the moment the request goes out, so the reply comes when
    // nobody is looking.
    await pay({ ...RECHARGE, phone }, { ...owes("سالم"), isWanted: () => !sent.mock.calls.length });
    expect(await debtors()).toEqual(debts);
    const sales = await loadOpenCreditSales(scope);
    // Sales that are still under way are left out; the others are those whose debt the agent has
    // to be asked about. After a paid order there is none, as its debt is already recorded.
    expect(sales.filter(({ isUnderWay }) => !isUnderWay).map(({ debt }) => debt.customerName)).toEqual(asked);
    // Even the paid order stays open, since the agent hasn't seen its result.
    expect(await readOpenOrders(scope)).toHaveLength(1);
  },
);

test("an open debt stays with its customer, even if the agent didn't see that the order was paid", async () => {
  await signIn();
  lose("reply");
  await pay(RECHARGE, owes("سالم", 1100));
  // The first payment has shown one outcome. Showing the second makes the count 2, so this sheet
  // closes just then, and its order stays open although it was paid.
  await pay({ ...RECHARGE, phone: "771234501" }, { ...owes("سالم"), isWanted: () => shown.length < 2 });
  for (const phone of [RECHARGE.phone, "771234501"]) {
    const resumed = pay({ ...RECHARGE, phone }, owes("علي"));
    await answer("متابعة السابق");
    await resumed;
    // The form names another customer now, but a debt that was kept with the order goes before the
    // form's.
    expect(lastShown().debt).toMatchObject({ customerName: "سالم", state: "recorded" });
  }
  expect(await debtors()).toEqual([["سالم", 1100 + 1020]]);
});

// A typed debt of 1200 is an agreement about the form's order. It carries over if that order costs
// the same 1020 as the lost one; at 510 it doesn't, and the customer owes the 1020 that was paid.
test.each([
  ["what was agreed, if the form's order has the same price", 1020, 1200],
  ["what the wallet paid, if the form's order has another price", 510, 1020],
])("the form's customer owes %s", async (_, expectedWalletAmount, owed) => {
  await signIn();
  lose("reply");
  await pay(RECHARGE);
  const resumed = pay({ ...RECHARGE, expectedWalletAmount }, owes("سالم", 1200));
  await answer("متابعة السابق");
  await resumed;
  expect(await debtors()).toEqual([["سالم", owed]]);
});

test("a recharge that is resumed on credit before its first reply has come is owed by the form's customer", async () => {
  await signIn();
  // Taken before the spy is set, or the mock would call itself.
  const send = API.telecomRecharge;
  let reply = () => {};
  // Holds the first request back until the test calls `reply`, so that the order can be resumed
  // while its first attempt is still waiting.
  const sent = jest.spyOn(API, "telecomRecharge").mockImplementationOnce(async (order) => {
    await new Promise<void>((resolve) => (reply = resolve));
    return send(order);
  });
  let isHere = true;
  const first = pay(RECHARGE, { isWanted: () => isHere });
  await waitFor(() => expect(sent).toHaveBeenCalled());
  // Closes the first sheet before the second one asks, so only the second is still wanted when the
  // replies come.
  isHere = false;
  const resumed = pay(RECHARGE, owes("سالم"));
  await answer("متابعة السابق");
  reply();
  await Promise.all([first, resumed]);
  expect(await debtors()).toEqual([["سالم", 1020]]);
  // Both attempts reach the server, but the wallet pays once.
  expect(await sandboxBalance()).toBe(10_000 - 1020);
});

test("a pending recharge that has failed since is refused when it is resumed, whatever its first reply said", async () => {
  await signIn();
  const pending = { ...RECHARGE, phone: "771234502" };
  const send = API.telecomRecharge;
  const first = { httpStatus: 409, userMessage: "العملية قيد التنفيذ." };
  // The old status and message are laid over every reply, the repeated one too. The refusal must
  // win over them.
  jest
    .spyOn(API, "telecomRecharge")
    .mockImplementation(async (order) => ({ ...(await send(order)), ...first }));
  await pay(pending, owes("سالم"));
  await sandboxControl("settle", { phone: account.phone, result: "failed" });
  // The order is passed as the choice, so no question comes up and none is answered.
  await pay(pending, { ...owes("سالم"), choice: lastShown().order });
  expect(lastShown()).toMatchObject({ kind: "refused", debt: { state: "none" } });
  expect(getQuickRechargeResponseMessage(lastShown().reply)).not.toContain(first.userMessage);
});

test("a resumed order whose debt can't be stored isn't sent, and may have been paid before", async () => {
  await signIn();
  lose("request");
  await pay(RECHARGE);
  // Storage fails only from here on: the order itself is already kept, and what can't be stored is
  // the debt of the resumed one.
  jest.spyOn(storage, "setItem").mockRejectedValue(new Error("database or disk is full"));
  const resumed = pay(RECHARGE, owes("سالم"));
  await answer("متابعة السابق");
  await resumed;
  // The outcome is "open" and not "unsent", because the first request may have been paid. For the
  // same reason the message must not say that nothing was deducted.
  expect(lastShown()).toMatchObject({ kind: "open", isResumed: true });
  expect(lastShown().reply.error).not.toContain("لم يُخصم شيء");
  expect(await sandboxBalance()).toBe(10_000);
  expect(await readOpenOrders(getAccountScope(account))).toHaveLength(1);
});

test("if the server refuses to repeat a sale on credit, its debt is still asked about after a new order", async () => {
  await signIn();
  lose("reply");
  await pay(RECHARGE, owes("سالم"));
  // Answers just the next call, the repeat. The order after it goes to the sandbox.
  const send = jest.spyOn(API, "telecomRecharge").mockResolvedValueOnce({ RC: 88, success: false });
  await pay({ ...RECHARGE, force_recharge: false }, { choice: lastShown().order });
  expect(lastShown()).toMatchObject({ kind: "open", debt: { state: "open" } });

  // The choice is an order that the server refused to repeat. `payTelecomOrder` drops such a
  // choice, so the question is asked again.
  const next = pay(RECHARGE, { ...owes("علي"), choice: lastShown().order });
  expect(await answer("عملية جديدة")).toContain("ربما تم دفعه");
  await next;
  // The spy was set after the first payment, so it counts the refused repeat and the new order.
  expect(send).toHaveBeenCalledTimes(2);
  const scope = getAccountScope(account);
  expect(await readOpenOrders(scope)).toEqual([]);
  // The new order ends the open one, but not the first customer's debt, which is still undecided.
  expect(await loadOpenCreditSales(scope)).toMatchObject([{ debt: { customerName: "سالم" } }]);
  expect(await debtors()).toEqual([["علي", 1020]]);
});

test("a lost order can be resumed although a newer one for the line is pending", async () => {
  await signIn("north");
  const open: TelecomOrderRequest = {
    ...{ ...RECHARGE, phone: "731234502", network: "you" },
    ...{ rechargeMode: "recharge_open", expectedWalletAmount: 1050 },
  };
  lose("request");
  await pay(open);
  const second = pay(open);
  await answer("عملية جديدة");
  await second;
  await sandboxControl("settle", { phone: account.phone });

  const third = pay({ ...open, rechargeMode: "dealer_instant", expectedWalletAmount: 1020 });
  await answer("متابعة السابق");
  await third;
  // Two orders were charged, the new one and the resumed one, at 1050 each. The 1020 of the third
  // form is never sent.
  expect(await sandboxBalance()).toBe(10_000 - 2 * 1050);
});

test("after a duplicate warning the order is sent as a new one, without asking about the open one again", async () => {
  await signIn();
  const asking = { ...RECHARGE, phone: "771234588", force_recharge: false };
  lose("request");
  await pay(asking);
  const second = pay(asking, owes("سالم"));
  await answer("عملية جديدة");
  // Confirming the warning starts a second payment with the choice "new". If that asked about the
  // open order again, nobody would answer and the test would hang.
  await pressInAlert("تنبيه تكرار", "تنفيذ جديد");
  await second;
  expect(lastShown()).toMatchObject({ kind: "done" });
  expect(await sandboxBalance()).toBe(10_000 - 1020);
  expect(await debtors()).toEqual([["سالم", 1020]]);
});

test("an order whose debt can't be stored isn't sent", async () => {
  await signIn();
  jest.spyOn(storage, "setItem").mockRejectedValue(new Error("database or disk is full"));
  await pay(RECHARGE, owes("سالم"));
  // Exactly one outcome is expected. The debt is stored before the order is sent, so a failure
  // there stops the order while nothing has been paid.
  expect(shown).toEqual([{ kind: "unsent", reason: expect.stringContaining("تعذر حفظ دين العميل") }]);
  expect(await sandboxBalance()).toBe(10_000);
  expect(await readOpenOrders(getAccountScope(account))).toEqual([]);
});
