/*
 * Runs the payment controller against the sandbox server, while the native checkout, the user's
 * answers and the clock are replaced. A test opens a screen with `openScreen`, calls the
 * controller's actions and reads the last published state from `shown`. Credits are counted by
 * `onCredit` and compared with the balance on the server. Each test signs in an account with a
 * balance of 0. Waiting is imitated by moving `elapsed`, and a restart by loading the controller's
 * modules anew over the same storage.
 */
import { waitFor } from "@testing-library/react";
import { storage } from "../../../platform/storage";
import { API } from "../../../services/api";
import { getAccountScope } from "../../../services/session/accountScope";
import { getAuthSessionEpoch } from "../../../services/session/secureSession";
import { generateSecureRandomHexAsync } from "../../../services/session/secureSessionBridge";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "../../../services/testing/sandbox";
import { isOutcomeNew } from "../../../ui/justShown";
import { INITIAL_FUNDING_STATE } from "./fundingState";
import { scopedMirvaloApi, type ScopedMirvaloApi } from "./mirvaloGateway";
import { createPaymentController, type PaymentControllerOptions } from "./paymentController";
import { paymentStorageKey } from "./pendingRecord";
import type { CheckoutSession } from "./serverRecords";

// The first test reads `isOutcomeNew`, which needs the module's real state.
jest.unmock("../../../ui/justShown");

/**
 * The request may have arrived although its reply didn't, so the screen stays pending with this
 * text.
 */
const LOST_REPLY = "تعذّر تأكيد حالة الدفع. احتفظ بمرجع العملية وتحقق لاحقًا.";
const REQUEST_UNKNOWN = "لم يظهر الطلب في السجل بعد. يمكنك استعادة الطلب نفسه دون إنشاء مرجع دفع آخر.";

/** The checkout, in which the payer pays unless a test says otherwise. */
const present = jest.fn<Promise<void>, [CheckoutSession]>();
/**
 * Must be called once for a credited payment, whichever way the credit is discovered.
 */
const onCredit = jest.fn();
/**
 * The user's answer when a payment begun on another phone is to be paid or cancelled; yes by
 * default.
 */
const mayTakeOver = jest.fn<Promise<boolean>, [string]>();
let account: SandboxAccount;
/** Milliseconds that the controller's clock is ahead. */
let elapsed = 0;
let appStarts = 0;

beforeEach(async () => {
  elapsed = 0;
  present.mockReset().mockImplementation(({ token }) => chooseInCheckout(token, "pay"));
  onCredit.mockReset();
  mayTakeOver.mockReset().mockResolvedValue(true);
  account = await signInToSandbox({ region: "north", balance: 0 });
});

const scope = () => getAccountScope(account);
const stored = async () =>
  JSON.parse((await storage.getItem(paymentStorageKey(scope()))) ?? "null") as object | null;
const balance = async () => ((await API.syncWorkerUser()).user as { balance: number }).balance;
/**
 * Makes the next `times` calls of this account's phone fail. With "drop" the request doesn't even
 * arrive, which the recovery test relies on.
 */
const breakNext = (call: string, kind: "drop" | "cut", times = 1) =>
  sandboxControl("fault", { path: `/api/payments/mirvalo/${call}`, kind, phone: account.phone, times });

async function chooseInCheckout(token: string, choice: "pay" | "refuse" | "leave") {
  // The page is opened before the choice is made, as by a real payer; "leave" decides nothing.
  for (const step of ["open", choice]) {
    const page = `${process.env.EXPO_PUBLIC_WORKER_URL}/sandbox/checkout/${step}`;
    await fetch(page, { method: "POST", body: JSON.stringify({ token }) });
  }
}

/** Never resolves, as if the app had ended before. */
const never = jest.fn(() => new Promise<never>(() => {}));

/**
 * Waits until the action hangs at the chosen step. The calls are then cleared, so that a second
 * round in the same test waits for its own.
 */
async function untilLeft(): Promise<void> {
  await waitFor(() => expect(never).toHaveBeenCalled());
  never.mockClear();
}

/**
 * `api` is kept apart from the other options so that a test can replace one call and leave the
 * rest connected to the sandbox.
 */
type Overrides = Partial<Omit<PaymentControllerOptions, "api">> & { api?: Partial<ScopedMirvaloApi> };

async function openScreen({ api, ...options }: Overrides = {}, create = createPaymentController) {
  const now = () => Date.now() + elapsed;
  // The number of app starts is part of the scope because the gateway module isn't reloaded by
  // `restartApp`. Without it, a restarted app could be answered from replies remembered before the
  // restart.
  const gateway = scopedMirvaloApi(API, {
    scope: `${scope()}:${appStarts}`,
    epoch: getAuthSessionEpoch,
    now,
  });
  const shown = { state: INITIAL_FUNDING_STATE };
  const controller = create({
    api: { ...gateway, ...api },
    storage,
    scope: scope(),
    eligible: true,
    isCurrent: () => true,
    randomId: () => generateSecureRandomHexAsync(20),
    // By default the app is in front and an outcome counts as read at once; tests about waiting
    // pass a promise of their own.
    untilInFront: async () => undefined,
    untilRead: async () => undefined,
    mayTakeOver,
    native: { available: async () => true, present, staysOpen: () => false },
    // Each publish replaces the state, so tests must read `shown.state` again after an action.
    publish: (state) => (shown.state = state),
    onCredit,
    now,
    ...options,
  });
  // Loading ends before the screen is handed over, so a payment left by an earlier screen is
  // already in the state.
  await controller.load();
  return { controller, shown };
}

/** The app's process has ended, so that only what is stored is left. */
function restartApp() {
  appStarts += 1;
  let create = createPaymentController;
  // The isolated registry gives the controller and its imports empty module variables. The storage
  // is passed in from this file and carries over.
  jest.isolateModules(() => {
    create = (jest.requireActual("./paymentController") as typeof import("./paymentController"))
      .createPaymentController;
  });
  return openScreen({}, create);
}

type Screen = Awaited<ReturnType<typeof openScreen>>;

/** Presses what the screen offers until the payment is settled. */
async function pressUntilSettled({ controller, shown }: Screen) {
  // The limit of eight presses turns a payment that never settles into a failed expectation
  // instead of an endless loop.
  for (let press = 0; press < 8 && shown.state.phase === "pending"; press += 1) {
    // A minute passes before each press, since a check made right after another may send nothing.
    elapsed += 60_000;
    if (shown.state.canRecoverRequest) await controller.recoverRequest();
    else if (shown.state.canResume) await controller.resume();
    else await controller.verify();
  }
}

/**
 * Compares the screen, the history, the callback, the server's balance and the stored record. As
 * the account began with 0, a balance equal to the amount shows that it was credited once.
 */
async function expectCreditedOnce({ shown }: Screen, amount: number) {
  expect(shown.state).toMatchObject({ phase: "result", busy: false, payment: { amount, state: "credited" } });
  expect(shown.state.history).toHaveLength(1);
  expect(onCredit).toHaveBeenCalledTimes(1);
  expect(await balance()).toBe(amount);
  expect(await stored()).toBeNull();
}

it("shows a refused payment as refused, and ignores the back button just then", async () => {
  present.mockImplementation(({ token }) => chooseInCheckout(token, "refuse"));
  const { controller, shown } = await openScreen();
  await controller.create("1000");
  expect(shown.state).toMatchObject({ phase: "result", payment: { state: "failed" } });
  // No screen is rendered here, so it is the controller that marks the outcome as just shown.
  expect(isOutcomeNew()).toBe(true);
  expect(onCredit).not.toHaveBeenCalled();
  expect(await stored()).toBeNull();
});

it("credits a paid top-up and goes back to the amount form", async () => {
  const screen = await openScreen();
  await screen.controller.create("1000");
  expect(present).toHaveBeenCalledTimes(1);
  await expectCreditedOnce(screen, 1000);

  await screen.controller.newPayment();
  expect(screen.shown.state).toMatchObject({ phase: "ready", payment: null });
  // Loads the history with the credited payment in it, which must not be reported a second time.
  await screen.controller.refresh();
  expect(onCredit).toHaveBeenCalledTimes(1);
});

it("reports a credit that only the history shows, once", async () => {
  present.mockImplementation(({ token }) => chooseInCheckout(token, "leave"));
  const { controller, shown } = await openScreen();
  await controller.create("1000");
  // The open payment is left here, so its later credit can be seen just in the history.
  await controller.newPayment();
  expect(shown.state).toMatchObject({ phase: "ready", payment: null });

  await sandboxControl("settle", { phone: account.phone });
  // The loop variable is the clock itself: each round moves the time and then refreshes. The 15
  // seconds between them outlast the time in which a forced read is answered from memory.
  for (elapsed of [15_000, 30_000]) await controller.refresh();
  expect(shown.state.history).toMatchObject([{ state: "credited" }]);
  expect(onCredit).toHaveBeenCalledTimes(1);
});

it("checks a payment that was left for another one until it is credited", async () => {
  const screen = await openScreen();
  const { controller, shown } = screen;
  await controller.create("5000");
  await controller.newPayment();
  await controller.refresh();
  expect(shown.state).toMatchObject({ phase: "ready", history: [{ state: "pending" }] });
  const status = jest.spyOn(API, "getMirvaloPaymentStatus");
  for (elapsed of [0, 15_000, 30_000, 45_000]) await controller.checkOthers();
  // Four rounds lead to two calls, so a round doesn't necessarily ask the server.
  expect(status).toHaveBeenCalledTimes(2);
  status.mockRestore();
  expect(shown.state).toMatchObject({ phase: "ready", busy: false, history: [{ state: "credited" }] });
  expect(onCredit).toHaveBeenCalledTimes(1);
});

it("doesn't delay the next check of the followed payment if the others haven't changed", async () => {
  const publish = jest.fn();
  const { controller } = await openScreen({ publish });
  // Drops the states published while loading, so that those of `checkOthers` alone count.
  // Publishing an unchanged state would start the followed payment's delay anew.
  publish.mockClear();
  await controller.checkOthers();
  expect(publish).not.toHaveBeenCalled();
});

it("keeps the position of a payment in the history after a manual check", async () => {
  const { controller, shown } = await openScreen();
  await controller.create("5000");
  await controller.newPayment();
  await controller.create("1000");
  const listed = () => shown.state.history.map(({ amount, state }) => [amount, state]);
  expect(listed()).toEqual([
    [1000, "credited"],
    [5000, "pending"],
  ]);
  // The row at index 1 is the older payment. It must stay second although it is the last one to
  // change.
  for (elapsed of [15_000, 30_000]) await controller.verifyHistory(shown.state.history[1]?.requestId ?? "");
  expect(listed()).toEqual([
    [1000, "credited"],
    [5000, "credited"],
  ]);
});

it("asks before it pays or cancels a payment that another phone began", async () => {
  present.mockImplementation(never);
  void (await openScreen()).controller.create("1500");
  await untilLeft();
  // With the record gone, the restarted app knows the payment from the server alone, just as if
  // another phone had begun it.
  await storage.removeItem(paymentStorageKey(scope()));
  const { controller, shown } = await restartApp();
  expect(shown.state).toMatchObject({ phase: "pending", startedElsewhere: true, payment: { amount: 1500 } });

  mayTakeOver.mockResolvedValue(false);
  await controller.resume();
  expect(mayTakeOver).toHaveBeenLastCalledWith("pay");
  // This one call was made by the first screen; after the refusal nothing was opened.
  expect(present).toHaveBeenCalledTimes(1);
  // The answer is still no, so the payment stays as it was. After a yes the same action cancels
  // it.
  await controller.newPayment();
  expect(shown.state).toMatchObject({ phase: "pending", payment: { state: "created" } });
  mayTakeOver.mockResolvedValue(true);
  await controller.newPayment();
  expect(shown.state).toMatchObject({ phase: "result", payment: { state: "cancelled" } });
});

it("shows an outcome again whose screen was closed before the agent could read it", async () => {
  let endWait: (() => void) | undefined;
  const untilRead = () => new Promise<void>((resolve) => (endWait = resolve));
  const { controller } = await openScreen({ untilRead });
  const payment = controller.create("1500");
  await waitFor(() => expect(endWait).toBeDefined());
  // The screen closes before the wait ends, so the outcome counts as unread and its record has to
  // stay for the next start.
  controller.close();
  endWait?.();
  await payment;
  // Forgets the first screen's calls, because the next line counts those of the restarted app.
  onCredit.mockReset();
  await expectCreditedOnce(await restartApp(), 1500);
});

it("removes the record once the outcome was read", async () => {
  let comeBack: (() => void) | undefined;
  const untilRead = () => new Promise<void>((resolve) => (comeBack = resolve));
  const { controller, shown } = await openScreen({ untilRead });
  const payment = controller.create("1500");
  await waitFor(() => expect(comeBack).toBeDefined());
  // The record outlives the credit until the outcome was read; if the app ended now, the next
  // start could show it again.
  expect(await stored()).not.toBeNull();
  comeBack?.();
  await payment;
  expect(shown.state).toMatchObject({ phase: "result", payment: { state: "credited" } });
  expect(await stored()).toBeNull();
});

it("keeps a payment open if its page may still be paid, and opens the same page again", async () => {
  const native = { available: async () => true, present, staysOpen: () => true };
  const tokens: string[] = [];
  // Notes the token and returns at once, as if the payer had gone back to the app without
  // deciding.
  present.mockImplementation(async ({ token }) => void tokens.push(token));
  const left = await openScreen({ native });
  await left.controller.create("1500");
  expect(left.shown.state).toMatchObject({ phase: "pending", canResume: true });
  left.controller.close();

  const screen = await openScreen({ native });
  expect(screen.shown.state).toMatchObject({ phase: "pending", canResume: true });
  await screen.controller.resume();
  // Equal tokens show that resuming opens the first payment's page and doesn't create another
  // payment.
  expect(tokens).toEqual([tokens[0], tokens[0]]);
  await chooseInCheckout(tokens[0]!, "pay");
  // Long after the checks have ended.
  elapsed = 600_000;
  await screen.controller.check();
  await expectCreditedOnce(screen, 1500);
});

it("opens no checkout while the app is in the background", async () => {
  let comeBack = () => {};
  const untilInFront = () => new Promise<void>((resolve) => (comeBack = resolve));
  const screen = await openScreen({ untilInFront });
  const payment = screen.controller.create("1500");
  await waitFor(() => expect(screen.shown.state.payment).toMatchObject({ state: "created" }));
  // The payment already exists on the server, but its page has to wait until `comeBack` is called.
  expect(present).not.toHaveBeenCalled();
  comeBack();
  await payment;
  await expectCreditedOnce(screen, 1500);
});

it("goes on checking after the phone's clock was set back", async () => {
  const screen = await openScreen();
  await screen.controller.create("5000");
  await screen.controller.verify();
  // Sets the clock back by a day, so that the last check lies in the future. A wait counted from
  // that moment would last a whole day.
  elapsed = -86_400_000;
  await screen.controller.check();
  await expectCreditedOnce(screen, 5000);
});

it("asks at most four times within two minutes after the checkout, and then leaves it to the user", async () => {
  const { controller, shown } = await openScreen();
  const status = jest.spyOn(API, "getMirvaloPaymentStatus");
  present.mockImplementation(({ token }) => chooseInCheckout(token, "leave"));
  await controller.create("1000");
  const delays = [shown.state.confirmationDelayMs];
  // The delays of 15, 30 and 60 seconds add up to checks at 15, 45 and 105 seconds. Together with
  // the one at the checkout's return these are the four calls; the moments 170 and 400 add none.
  for (const moment of [15_000, 45_000, 105_000, 170_000, 400_000]) {
    elapsed = moment;
    await controller.check();
    delays.push(shown.state.confirmationDelayMs);
  }
  // Rounded because the clock also contains the real time that passes between the steps.
  expect(delays.map((delay) => delay && Math.round(delay / 1000))).toEqual([15, 30, 60, null, null, null]);
  expect(status).toHaveBeenCalledTimes(4);
  expect(shown.state).toMatchObject({ phase: "pending", returnTracking: true });
  // The user can still check after the window has ended, but two presses in a row add a single
  // call.
  await controller.verify();
  await controller.verify();
  expect(status).toHaveBeenCalledTimes(5);
  status.mockRestore();
});

it("finds a credit at the return to the app, long after the checks have ended", async () => {
  const screen = await openScreen();
  present.mockImplementation(({ token }) => chooseInCheckout(token, "leave"));
  await screen.controller.create("1000");
  await sandboxControl("settle", { phone: account.phone });
  elapsed = 600_000;
  // The first check loses its history request and must end quietly, without an error text; the
  // second one finds the credit.
  await breakNext("history", "drop");
  await screen.controller.check();
  expect(screen.shown.state).toMatchObject({ phase: "pending", busy: false, error: "" });
  await screen.controller.check();
  await expectCreditedOnce(screen, 1000);
});

/**
 * Sends the real request, so that an override can let it arrive and then hold back the reply.
 */
const create = (body: { requestId: string }) => API.createMirvaloPayment({ ...body, mode: "live" });
const status = (body: object) => API.getMirvaloPaymentStatus({ ...body, mode: "live" });

describe("when the app ends or the screen closes", () => {
  // Each entry stops the app at a later step. `never` alone sends nothing, whereas `.then(never)`
  // lets the server do its work and withholds the reply.
  const moments: [string, Overrides][] = [
    ["before the request is sent", { api: { createMirvaloPayment: never } }],
    ["before the reply arrives", { api: { createMirvaloPayment: (body) => create(body).then(never) } }],
    [
      "while the checkout is open",
      {
        native: {
          available: async () => true,
          present: (session) => present(session).then(never),
          staysOpen: () => false,
        },
      },
    ],
    ["before the outcome is known", { api: { getMirvaloPaymentStatus: never } }],
    [
      "after the payment was credited",
      { api: { getMirvaloPaymentStatus: (body) => status(body).then(never) } },
    ],
  ];
  it.each(moments)("%s, the top-up is done once", async (_moment, overrides) => {
    // Tries both ways back: a new process, which has just the storage, and a new screen within the
    // same process.
    for (const reopen of [restartApp, openScreen]) {
      // `beforeEach` runs once for both rounds, so the second round needs an account of its own.
      account = await signInToSandbox({ region: "north", balance: 0 });
      onCredit.mockReset();
      const left = await openScreen(overrides);
      // Not awaited, because the action hangs in `never` and doesn't end.
      void left.controller.create("1500");
      await untilLeft();
      left.controller.close();

      const screen = await reopen();
      await pressUntilSettled(screen);
      await expectCreditedOnce(screen, 1500);
    }
  });
});

it("shows the awaited payment's amount again when the app starts between two checks", async () => {
  present.mockImplementation(({ token }) => chooseInCheckout(token, "leave"));
  await (await openScreen()).controller.create("1500");
  // Hardly any time has passed, so the confirmation window is still open and goes on after the
  // restart.
  const { shown } = await restartApp();
  expect(shown.state).toMatchObject({ phase: "pending", returnTracking: true, payment: { amount: 1500 } });
});

it("finds a payment in the history that was credited after the checks had ended", async () => {
  // The server answers the check, but the reply is withheld, so this screen never learns of the
  // credit.
  const left = await openScreen({ api: { getMirvaloPaymentStatus: (body) => status(body).then(never) } });
  void left.controller.create("1500");
  await untilLeft();
  left.controller.close();
  elapsed = 600_000;
  await expectCreditedOnce(await restartApp(), 1500);
});

describe("when the connection breaks", () => {
  it("repeats no request whose reply was lost, and finds the payment", async () => {
    const screen = await openScreen();
    // No fault is set here: for an amount of 3000 the sandbox itself creates the payment and loses
    // the reply.
    await screen.controller.create("3000");
    expect(screen.shown.state).toMatchObject({ phase: "pending", payment: null, error: LOST_REPLY });
    await pressUntilSettled(screen);
    await expectCreditedOnce(screen, 3000);
  });

  it("lets the user send again, under the same id, a request that never arrived", async () => {
    const screen = await openScreen();
    await breakNext("create", "drop");
    await screen.controller.create("1000");
    const before = await stored();
    await screen.controller.verify();
    await screen.controller.verify();
    expect(screen.shown.state).toMatchObject({ canRecoverRequest: true, error: REQUEST_UNKNOWN });
    await screen.controller.recoverRequest();
    // The id must be the stored one. Under a new id, a first request that had arrived after all
    // would leave two payments.
    expect(screen.shown.state.payment?.requestId).toBe((before as { requestId: string }).requestId);
    await pressUntilSettled(screen);
    await expectCreditedOnce(screen, 1000);
  });

  it("also loads a missing catalogue when the user checks an open payment", async () => {
    await (await openScreen()).controller.create("3000");
    // The first loss hits the loading at the restart and the second the first `verify`, which
    // still finds the payment. The next `verify` gets the catalogue, and with it the checkout can
    // be resumed.
    await breakNext("catalog", "drop", 2);
    const screen = await restartApp();
    await screen.controller.verify();
    expect(screen.shown.state).toMatchObject({ phase: "pending", catalog: null, payment: { amount: 3000 } });
    await screen.controller.verify();
    expect(screen.shown.state).toMatchObject({ canResume: true, catalog: { available: true }, error: "" });
    await pressUntilSettled(screen);
    await expectCreditedOnce(screen, 3000);
  });

  it.each(["drop", "cut"] as const)(
    "goes on after the checkout's first check was lost (%s)",
    async (kind) => {
      const screen = await openScreen();
      await breakNext("status", kind);
      await screen.controller.create("1000");
      expect(screen.shown.state).toMatchObject({ phase: "pending", error: LOST_REPLY });
      // The time of the next check in the confirmation window, which a lost reply doesn't end.
      elapsed = 15_000;
      await screen.controller.check();
      await expectCreditedOnce(screen, 1000);
    },
  );
});

describe("refusals", () => {
  it("returns to the form if no payment was started", async () => {
    const { controller, shown } = await openScreen();
    // The sandbox refuses an amount of 6000 for too many attempts. As nothing was started, the
    // record is removed again.
    await controller.create("6000");
    expect(shown.state).toMatchObject({
      phase: "ready",
      error: "محاولات الدفع كثيرة خلال الساعة. حاول لاحقًا.",
    });
    expect(await stored()).toBeNull();
    await controller.create("12,5");
    expect(shown.state.error).toBe("أدخل مبلغًا ضمن الحدود الموضحة.");
  });

  it("follows the open payment that blocks a new one, even if it is newer than the shown history", async () => {
    const { controller, shown } = await openScreen();
    // For 7000 the sandbox refuses the request because a payment of 4500 is open, and the
    // controller turns to that one.
    await controller.create("7000");
    expect(shown.state).toMatchObject({
      phase: "pending",
      payment: { amount: 4500, state: "created" },
      error: "",
    });
    // The record has no amount, since this phone didn't request the payment that it now follows.
    expect(await stored()).toEqual({ v: 1, requestId: shown.state.payment?.requestId });

    await sandboxControl("settle", { phone: account.phone });
    await controller.verify();
    const credited = { amount: 4500, state: "credited" };
    expect(shown.state).toMatchObject({ phase: "result", startedElsewhere: true, payment: credited });
    await controller.newPayment();
    expect(shown.state).toMatchObject({ phase: "ready", startedElsewhere: false });
  });

  it("drops the refused request when no open payment is found", async () => {
    // Claims that a payment is open although the new account has none, so the search for it finds
    // nothing.
    const refused = async () => ({ success: false, code: "PAYMENT_ALREADY_PENDING" });
    const { controller, shown } = await openScreen({ api: { createMirvaloPayment: refused } });
    await controller.create("1000");
    const error = "تعذّر العثور على الطلب الجاري. تحقّق من سجل الدفع.";
    expect(shown.state).toMatchObject({ phase: "ready", payment: null, error });
    expect(await stored()).toBeNull();
  });
});

describe("the stored record", () => {
  it("is written before anything is sent", async () => {
    const create = jest.spyOn(API, "createMirvaloPayment");
    // Reading still works, so the screen loads normally and the error comes from saving the
    // record.
    const full = { ...storage, setItem: () => Promise.reject(new Error("full")) };
    const { controller, shown } = await openScreen({ storage: full });
    await controller.create("1000");
    const error = "تعذّر حفظ مرجع الدفع بأمان. تحقّق من سجل الدفع قبل المتابعة.";
    expect(shown.state).toMatchObject({ phase: "ready", error });
    // If a request went out without a stored id, it couldn't be repeated under the same id after a
    // restart.
    expect(create).not.toHaveBeenCalled();
  });

  it("doesn't hide the outcome if it can't be removed", async () => {
    const removeItem = () => Promise.reject(new Error("database or disk is full"));
    const { controller, shown } = await openScreen({ storage: { ...storage, removeItem } });
    await controller.create("1000");
    expect(shown.state).toMatchObject({ phase: "result", error: "", payment: { state: "credited" } });
  });

  it("is never made from a row of the history that couldn't be read back", async () => {
    // The row is pending but has no request id to follow it by, so it is listed and the form stays
    // usable.
    const row = { reference: "MV-1", requestId: null, state: "pending", credited: false };
    const getMirvaloPayments = async () => ({ success: true, payments: [row] });
    const { shown } = await openScreen({ api: { getMirvaloPayments } });
    expect(shown.state).toMatchObject({ phase: "ready", error: "", history: [{ reference: "MV-1" }] });
    expect(await stored()).toBeNull();
  });

  it("is set aside if it can't be read, and the payment is found in the history", async () => {
    await (await openScreen()).controller.create("3000");
    await storage.setItem(paymentStorageKey(scope()), "{}");
    const { shown } = await restartApp();
    expect(shown.state).toMatchObject({ phase: "pending", error: "", payment: { amount: 3000 } });
    // The damaged text is kept unchanged under a second key, while the payment itself comes from
    // the server's history.
    expect(await storage.getItem(`${paymentStorageKey(scope())}:unreadable`)).toBe("{}");
  });

  it("isn't replaced before it was set aside, also if the phone was full at first", async () => {
    await storage.setItem(paymentStorageKey(scope()), "{}");
    const write = jest.spyOn(storage, "setItem").mockRejectedValue(new Error("full"));
    const { controller } = await openScreen();
    // Writing works again from here on. Loading couldn't set the damaged record aside, so `create`
    // has to do it before it stores its own.
    write.mockRestore();
    await controller.create("3000");
    expect(await storage.getItem(`${paymentStorageKey(scope())}:unreadable`)).toBe("{}");
  });
});
