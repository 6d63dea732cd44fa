/*
 * Runs transfers through a controller that talks to a sandbox server and the app's storage, and
 * compares what the agent sees with what the server and the storage then hold. `openScreen` builds
 * and loads a controller, `transfer` previews and confirms, and `expectSettled` checks the
 * outcome. Many tests replace single API, storage or waiting functions to stop the flow at a
 * chosen point, then open another screen that has to find the same outcome. The sender, the
 * recipient's balance and `onComplete` are shared state that is set again before each test.
 */
import { waitFor } from "@testing-library/react";
import { followDrawing } from "../../../platform/drawing";
import { storage } from "../../../platform/storage";
import { API } from "../../../services/api";
import { getAccountScope } from "../../../services/session/accountScope";
import { sandboxControl, signInToSandbox, type SandboxAccount } from "../../../services/testing/sandbox";
import { transferStorageKey } from "./pendingTransfer";
import { createTransferController, type TransferControllerOptions } from "./transferController";
import { INITIAL_TRANSFER_STATE } from "./transferState";

const OPENING_BALANCE = 10_000;
const NOT_EXECUTED = "لم يُنفّذ التحويل ولم يُخصم رصيد. يمكنك مراجعة البيانات مجددًا.";
const UNREADABLE = "تعذّر قراءة مرجع التحويل المحفوظ. يرجى التواصل مع الإدارة للتحقق من النتيجة.";

const onComplete = jest.fn();
let account: SandboxAccount;
let recipient: SandboxAccount;

beforeAll(async () => {
  // One recipient serves all tests, so its balance has to go back to 0 before each of them.
  // Otherwise the 1500 of earlier transfers would add up and `expectSettled` would fail.
  recipient = await sandboxControl("account", { balance: 0 });
});

beforeEach(async () => {
  onComplete.mockReset();
  account = await signInToSandbox({ balance: OPENING_BALANCE });
  await sandboxControl("balance", { phone: recipient.phone, balance: 0 });
});

/**
 * A function, because `account` is assigned anew before each test and within some tests.
 */
const storageKey = () => transferStorageKey(getAccountScope(account));
/**
 * Makes the next `times` calls of one transfer endpoint fail for the current sender. The kind says
 * how.
 */
const breakNext = (call: string, kind: string, times = 1) =>
  sandboxControl("fault", { path: `/api/customer-transfers/${call}`, kind, phone: account.phone, times });

/**
 * `api` and `storage` may be given in part. `openScreen` lays them over the real ones, so a test
 * replaces one call and keeps the rest working.
 */
type Overrides = Partial<Omit<TransferControllerOptions, "api" | "storage">> & {
  api?: Partial<TransferControllerOptions["api"]>;
  storage?: Partial<TransferControllerOptions["storage"]>;
};

async function openScreen(overrides: Overrides = {}, create = createTransferController) {
  // Tests take `shown` out of the result and read it later, so `publish` replaces the state inside
  // this object.
  const shown = { state: INITIAL_TRANSFER_STATE };
  const controller = create({
    scope: getAccountScope(account),
    isCurrent: () => true,
    // Both waits end at once by default, so a settled record is removed without further steps.
    // Tests that need the time in between pass their own.
    untilInFront: async () => undefined,
    untilRead: async () => undefined,
    mayStartOver: async () => false,
    publish: (state) => (shown.state = state),
    onComplete,
    ...overrides,
    api: { ...API, ...overrides.api },
    storage: { ...storage, ...overrides.storage },
  });
  // A preview is ignored unless the phase is "form", so loading has to finish first. If a record
  // was left open, its status has been requested by the time this returns.
  await controller.load();
  return { controller, shown };
}

/** The app's process has ended, so that only what is stored is left. */
function restartApp() {
  let create = createTransferController;
  // A fresh module registry gives the controller module a new, empty `confirmedTransfers` map. The
  // storage is still the one passed in by `openScreen`, so the stored record is the one thing that
  // carries over.
  jest.isolateModules(() => {
    create = (jest.requireActual("./transferController") as typeof import("./transferController"))
      .createTransferController;
  });
  return openScreen({}, create);
}

type Screen = Awaited<ReturnType<typeof openScreen>>;

/** Previews and confirms a transfer of 1500 rials. */
async function transfer({ controller, shown }: Screen, recipientId = recipient.id) {
  await controller.preview(String(recipientId), "1500");
  // After a refused preview the phase isn't "preview". Confirming is skipped then, and the tests
  // see the preview's own error.
  if (shown.state.phase === "preview") await controller.confirm();
}

/** The balances match the outcome on the screen, and no open transfer is left. */
async function expectSettled({ shown }: Screen, outcome: "completed" | "not executed") {
  const isCompleted = outcome === "completed";
  expect(shown.state).toMatchObject(
    isCompleted
      ? { phase: "completed", busy: false, error: "", receipt: { amount: 1500, recipientId: recipient.id } }
      : { phase: "form", busy: false, error: expect.stringContaining(NOT_EXECUTED) },
  );
  const moved = isCompleted ? 1500 : 0;
  // Asks the server instead of trusting the screen. Completed means 10,000 - 1500 = 8500 here and
  // 1500 at the recipient; not executed means 10,000 and 0.
  expect((await API.syncWorkerUser()).user).toMatchObject({ balance: OPENING_BALANCE - moved });
  expect(await sandboxControl("settle", { phone: recipient.phone })).toMatchObject({ balance: moved });
  // Counts the calls since the last reset, so a test that opens a second screen resets the mock
  // before it.
  expect(onComplete).toHaveBeenCalledTimes(isCompleted ? 1 : 0);
  // The controller starts the removal without waiting for it, so this comes after the two requests
  // above.
  expect(await storage.getItem(storageKey())).toBeNull();
}

it("shows the preview, goes back to the form for a change and transfers once, however often it is pressed", async () => {
  const screen = await openScreen();
  const { controller, shown } = screen;
  await controller.preview(String(recipient.id), "900");
  expect(shown.state).toMatchObject({ phase: "preview", preview: { amount: 900 } });
  controller.edit();
  expect(shown.state).toMatchObject({ phase: "form", preview: null });

  await controller.preview(String(recipient.id), "1500");
  // Two presses at the same moment, then one after the outcome. A second transfer would leave 7000
  // instead of the expected 8500.
  await Promise.all([controller.confirm(), controller.confirm()]);
  await controller.confirm();
  await expectSettled(screen, "completed");
  controller.edit();
  expect(shown.state).toMatchObject({ phase: "form", receipt: null });
});

it("shows why a transfer was refused after another phone has spent the balance", async () => {
  const { controller, shown } = await openScreen();
  await controller.preview(String(recipient.id), "1500");
  // The preview was accepted with 10,000; now 100 is left for a transfer of 1500. The refusal thus
  // comes with the reply to the confirmation, and the status reply adds that nothing was executed.
  await sandboxControl("balance", { phone: account.phone, balance: 100 });
  await controller.confirm();
  expect(shown.state).toMatchObject({
    phase: "form",
    error: `رصيدك لا يكفي لهذا التحويل.\n${NOT_EXECUTED}`,
  });
});

describe("when the connection breaks", () => {
  // The kinds differ in whether the money has moved when the reply fails. The controller can't
  // tell from the failure, so it asks for the status in each case.
  it.each([
    ["drop", "not executed"],
    ["html", "not executed"],
    ["cut", "completed"],
    ["resend", "completed"],
  ] as const)("while the transfer is sent (%s), the status reply decides: %s", async (kind, outcome) => {
    const screen = await openScreen();
    await breakNext("execute", kind);
    await transfer(screen);
    await expectSettled(screen, outcome);

    // Returning to the app doesn't clear the outcome.
    await screen.controller.check();
    // Nothing is pending any more, so the check sends no request and `onComplete` isn't called
    // again.
    await expectSettled(screen, outcome);
  });

  it.each(["drop", "html", "cut"])(
    "while the status is requested (%s), the next check requests it again",
    async (kind) => {
      const screen = await openScreen();
      // The check within the confirmation uses up the first fault and the check below the second.
      // The third request gets through.
      await breakNext("status", kind, 2);
      await transfer(screen);
      await screen.controller.check();
      expect(screen.shown.state).toMatchObject({ phase: "pending", busy: false, receipt: null });
      expect(screen.shown.state.error).not.toBe("");
      await screen.controller.check();
      await expectSettled(screen, "completed");
    },
  );
});

/** Never resolves, as if the app had ended before. */
const never = jest.fn(() => new Promise<never>(() => {}));

async function untilLeft(): Promise<void> {
  await waitFor(() => expect(never).toHaveBeenCalled());
  // Clears the calls but keeps the implementation, so the next round waits for its own call.
  never.mockClear();
}

/**
 * A timer fires after the promise callbacks that are already due, so a removal that these would
 * start has begun by then.
 */
const untilStorageIsIdle = () => new Promise((resolve) => setTimeout(resolve));

describe("when the app ends or the screen closes", () => {
  // Each entry stops the flow at one call. With `.then(never)` the real work is done and the
  // answer is held back; with `never` alone the work isn't done either. That is why a held execute
  // reply ends as completed and an unsent execute doesn't.
  const moments: [string, "completed" | "not executed", Overrides][] = [
    [
      "after the record was stored",
      "not executed",
      { storage: { setItem: (key, json) => storage.setItem(key, json).then(never) } },
    ],
    ["before the transfer is sent", "not executed", { api: { executeCustomerTransfer: never } }],
    [
      "before the transfer's reply arrives",
      "completed",
      { api: { executeCustomerTransfer: (body) => API.executeCustomerTransfer(body).then(never) } },
    ],
    [
      "before the status reply arrives",
      "completed",
      { api: { statusCustomerTransfer: (body) => API.statusCustomerTransfer(body).then(never) } },
    ],
    ["before the settled record is removed", "completed", { storage: { removeItem: never } }],
  ];
  it.each(moments)("%s, the next screen shows the true outcome: %s", async (_moment, outcome, overrides) => {
    // After a restart only the stored record is left, while a new screen in the same process can
    // also find the transfer in `confirmedTransfers`.
    for (const reopen of [restartApp, openScreen]) {
      account = await signInToSandbox({ balance: OPENING_BALANCE });
      await sandboxControl("balance", { phone: recipient.phone, balance: 0 });
      const left = await openScreen(overrides);
      // Not awaited, as the replaced call keeps it from ending.
      void transfer(left);
      await untilLeft();
      left.controller.close();
      // In the last case the first screen has already reported the completion.
      onComplete.mockReset();
      await expectSettled(await reopen(), outcome);
    }
  });

  it.each([
    [1500, "completed"],
    [410, "not executed"],
  ] as const)(
    "shows an outcome again that came while the app was in the background (%s)",
    async (target, outcome) => {
      let comeBack: (() => void) | undefined;
      const untilInFront = () => new Promise<void>((resolve) => (comeBack = resolve));
      const left = await openScreen({ untilInFront });
      // The table is built before `beforeAll` has run, so it can't hold the recipient's id. The
      // target 1500 merely stands for it, while 410 is used as the account number itself.
      const leaving = transfer(left, target === 410 ? 410 : recipient.id);
      // Once `comeBack` is set, the outcome has been shown and the controller waits for the app to
      // be in front. Until then it forgets nothing, so the record is still stored.
      await waitFor(() => expect(comeBack).toBeDefined());
      onComplete.mockReset();
      expect(await storage.getItem(storageKey())).not.toBeNull();
      await expectSettled(await restartApp(), outcome);

      comeBack?.();
      await leaving;
      expect(left.shown.state.error).toEqual(
        outcome === "completed" ? "" : expect.stringContaining(NOT_EXECUTED),
      );
    },
  );

  it("shows an outcome again if the app ended before it could be read", async () => {
    // The controller doesn't wait for the reading before it finishes the transfer. The screen is
    // completed while the record is still stored.
    const screen = await openScreen({ untilRead: never });
    await transfer(screen);
    expect(screen.shown.state.phase).toBe("completed");
    onComplete.mockReset();
    await expectSettled(await restartApp(), "completed");
  });

  it.each([
    ["while the app was in the background", "untilInFront"],
    ["before the agent could read it", "untilRead"],
  ] as const)("shows an outcome again whose screen was destroyed %s", async (_moment, wait) => {
    let endWait = () => {};
    const left = await openScreen({ [wait]: () => new Promise<void>((resolve) => (endWait = resolve)) });
    void transfer(left);
    await waitFor(() => expect(left.shown.state.phase).toBe("completed"));
    // In the `untilRead` case the controller has already passed its test for a closed screen. The
    // record stays there because the check from `captureDrawing` turns false, so this has to come
    // before the wait ends.
    followDrawing()();
    left.controller.close();
    endWait();
    await untilStorageIsIdle();
    // The closed screen may have reported too: `onComplete` depends on the account being current,
    // not on the screen being open.
    onComplete.mockReset();
    await expectSettled(await openScreen(), "completed");
  });

  it("keeps the record of an open transfer when the agent has read the outcome of the one before", async () => {
    let endReading = () => {};
    const screen = await openScreen({ untilRead: () => new Promise((resolve) => (endReading = resolve)) });
    await transfer(screen);
    screen.controller.edit();
    // The transfer to 202 stays open, and its record has replaced the first one under the same
    // key. The end of the first reading must not remove it.
    await transfer(screen, 202);
    endReading();
    await untilStorageIsIdle();
    expect(await storage.getItem(storageKey())).not.toBeNull();
  });

  it("shows a transfer as done even if its record can't be removed", async () => {
    const removeItem = () => Promise.reject(new Error("database or disk is full"));
    const screen = await openScreen({ storage: { removeItem } });
    await transfer(screen);
    expect(screen.shown.state).toMatchObject({ phase: "completed", error: "" });
    expect(onComplete).toHaveBeenCalledTimes(1);
  });

  it("shows the outcome before it removes the record", async () => {
    const removeItem = jest.fn(async (key: string) => {
      // If this fails, the controller swallows the error as a failed removal. The record then
      // stays, and `expectSettled` below fails.
      expect(left.shown.state).toMatchObject({ phase: "completed", receipt: { amount: 1500 } });
      await storage.removeItem(key);
    });
    const left = await openScreen({ storage: { removeItem } });
    await transfer(left);
    expect(removeItem).toHaveBeenCalled();
    await expectSettled(left, "completed");
  });

  it("sends nothing once the screen is closed, not even what was just confirmed", async () => {
    // `openScreen` copies the API's functions, so the spy has to be in place before it.
    const execute = jest.spyOn(API, "executeCustomerTransfer");
    let finishWriting = () => {};
    const setItem = jest.fn(() => new Promise<void>((resolve) => (finishWriting = resolve)));
    const left = await openScreen({ storage: { setItem } });
    const leaving = transfer(left);
    await waitFor(() => expect(setItem).toHaveBeenCalled());
    left.controller.close();
    const error = NOT_EXECUTED;
    // Nothing was stored, but the new screen finds the transfer in `confirmedTransfers` and learns
    // that it wasn't executed. Sending it after that would move money behind this answer.
    expect((await openScreen()).shown.state).toMatchObject({ phase: "form", error });
    finishWriting();
    await leaving;
    expect(execute).not.toHaveBeenCalled();
    execute.mockRestore();
  });
});

describe("outcomes", () => {
  it("checks an open transfer until the server settles it, and starts no other meanwhile", async () => {
    const screen = await openScreen();
    await transfer(screen, 202);
    const error = "التحويل قيد التنفيذ. تحقق من حالته بعد قليل.";
    expect(screen.shown.state).toMatchObject({ phase: "pending", error, receipt: null });
    screen.controller.edit();
    await screen.controller.preview(String(recipient.id), "1500");
    expect(screen.shown.state).toMatchObject({ phase: "pending", preview: null });

    // The recipient and the amount are also shown after a restart.
    const awaited = { recipient: "محل العمودي 202", amount: "1500" };
    expect((await restartApp()).shown.state).toMatchObject({ phase: "pending", awaited });

    // Settling with the sender's phone makes the open transfer final, so the next check completes
    // it.
    await sandboxControl("settle", { phone: account.phone });
    await screen.controller.check();
    expect(screen.shown.state).toMatchObject({ phase: "completed", receipt: { recipientId: 202 } });
  });

  it("fills the receipt from the confirmed transfer if the status reply only says that it was completed", async () => {
    const reply = { success: true, state: "completed" };
    const fault = {
      path: "/api/customer-transfers/status",
      phone: account.phone,
      times: 2,
      kind: "reply",
      reply,
    };
    // Two replies are replaced: the one after the confirmation and the one after the restart. The
    // amount is text here, as it comes from the stored record and not from the server.
    await sandboxControl("fault", fault);
    const screen = await openScreen({ untilRead: never });
    await transfer(screen, 777);
    const receipt = { amount: "1500", recipientName: "محل العمودي 777" };
    expect(screen.shown.state).toMatchObject({ phase: "completed", receipt });
    expect((await restartApp()).shown.state).toMatchObject({ phase: "completed", receipt });
  });

  it("says so when nothing was executed or the preview is refused", async () => {
    const onNotExecuted = jest.fn();
    const screen = await openScreen({ onNotExecuted });
    await transfer(screen, 410);
    await expectSettled(screen, "not executed");
    expect(onNotExecuted).toHaveBeenCalledTimes(1);
    // With a balance of 0 the preview itself is refused. Nothing was sent, so the error lacks the
    // sentence about the transfer, but `onNotExecuted` is called again.
    await sandboxControl("balance", { phone: account.phone, balance: 0 });
    await transfer(screen);
    expect(screen.shown.state).toMatchObject({ phase: "form", error: "رصيدك لا يكفي لهذا التحويل." });
    expect(onNotExecuted).toHaveBeenCalledTimes(2);
  });

  it.each([{ pending: true }, { status: "PROCESSING" }, { RC: 2 }])(
    "doesn't give a pending reply (%j) as the reason why nothing was executed",
    async (shape) => {
      const error = "التحويل قيد التنفيذ.";
      // The server never gets this transfer, so its status reply says that nothing was executed.
      // The text of the pending reply would contradict that.
      const executeCustomerTransfer = async () => ({ success: false, error, ...shape });
      const screen = await openScreen({ api: { executeCustomerTransfer } });
      await transfer(screen);
      expect(screen.shown.state).toMatchObject({ phase: "form", error: NOT_EXECUTED });
    },
  );

  it("keeps a transfer open if the status reply is empty", async () => {
    // Can be set before the screen opens: with nothing stored, loading requests no status and
    // leaves the fault for the transfer.
    await breakNext("status", "empty");
    const screen = await openScreen();
    await transfer(screen);
    expect(screen.shown.state).toMatchObject({ phase: "pending", error: expect.stringMatching(/^لم تتأكد/) });
  });

  it("keeps a transfer open if a reply with state completed is not a success", async () => {
    const statusCustomerTransfer = async () => ({ success: false, state: "completed" });
    const screen = await openScreen({ api: { statusCustomerTransfer } });
    await transfer(screen);
    expect(screen.shown.state).toMatchObject({ phase: "pending", receipt: null });
    expect(onComplete).not.toHaveBeenCalled();
  });
});

describe("the stored record", () => {
  it("is written before anything is sent", async () => {
    const execute = jest.spyOn(API, "executeCustomerTransfer");
    const screen = await openScreen({ storage: { setItem: () => Promise.reject(new Error("full")) } });
    await transfer(screen);
    const error = "تعذّر حفظ مرجع التحويل بأمان. لم يُرسل الطلب.";
    // The agent stays in the review and can confirm again, as the failed write also makes the
    // controller forget the transfer.
    expect(screen.shown.state).toMatchObject({ phase: "preview", error });
    expect(execute).not.toHaveBeenCalled();
    execute.mockRestore();
  });

  // `pendingStatus` would reject each of these: no point, 5 + 1500 = 1505 characters where 1500
  // are allowed, and no text. Once stored, such a token would block the next screen.
  it.each(["no-point", `long.${"x".repeat(1500)}`, undefined])(
    "is never made from a token that couldn't be read back",
    async (statusToken) => {
      const previewCustomerTransfer = async () => ({
        success: true,
        state: "preview",
        intentToken: "intent",
        statusToken,
      });
      const screen = await openScreen({ api: { previewCustomerTransfer } });
      await transfer(screen);
      const error = "تعذّر التحقق من بيانات التحويل.";
      expect(screen.shown.state).toMatchObject({ phase: "form", error });
      expect(await storage.getItem(storageKey())).toBeNull();
    },
  );

  it("blocks the screen while the storage fails, as a transfer may be open", async () => {
    const getItem = jest.fn(storage.getItem).mockRejectedValueOnce(new Error("database is locked"));
    const { controller, shown } = await openScreen({ storage: { getItem } });
    // `isUnreadable` stays false because nothing was read. Loading again is enough, without
    // starting over.
    expect(shown.state).toMatchObject({ phase: "blocked", isUnreadable: false });
    await controller.load();
    expect(shown.state.phase).toBe("form");
  });

  it("blocks the screen if it can't be read, until the agent has checked the last transfers", async () => {
    // The version is right, but the token has no point, so `pendingStatus` returns null although
    // something is stored.
    const stored = '{"v":1,"statusToken":"no-point"}';
    await storage.setItem(storageKey(), stored);
    const mayStartOver = jest.fn(async () => false);
    const setItem = jest.fn(storage.setItem);
    const screen = await openScreen({ mayStartOver, storage: { setItem } });
    const { controller, shown } = screen;
    await controller.startOver();
    await controller.check();
    expect(shown.state).toMatchObject({ phase: "blocked", error: UNREADABLE });
    await transfer(screen);
    expect(shown.state).toMatchObject({ phase: "blocked", preview: null });
    expect(await storage.getItem(storageKey())).toBe(stored);

    mayStartOver.mockResolvedValue(true);
    // The agent agrees this time, but the write fails. The old record must survive that, and the
    // screen stays blocked until the next attempt succeeds.
    setItem.mockRejectedValueOnce(new Error("full"));
    await controller.startOver();
    expect(shown.state.phase).toBe("blocked");
    expect(await storage.getItem(storageKey())).toBe(stored);

    await controller.startOver();
    expect(shown.state).toMatchObject({ phase: "form", error: "" });
    await transfer(screen);
    await expectSettled(screen, "completed");
  });
});
