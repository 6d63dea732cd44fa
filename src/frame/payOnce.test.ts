import { followDrawing } from "../platform/drawing";
import { storage } from "../platform/storage";
import { pressInAlert } from "../platform/testing/pressInAlert";
import { openPaidAttempt, settlePaidAttempt, settleShownAttempt } from "../services/paidAttempts";
import { isUncertain, type ReplyEnvelope } from "../services/replies";
import { clearAuthSessionAsync } from "../services/session/secureSession";
import { isWorkUnderWay } from "../services/workUnderWay";
import { payOnce, type Attempt, type Payment } from "./payOnce";

const ORDER = ["recharge", "771234567", 1000];
const DONE = { success: true };
const LOST = { success: false, network_error: true };

/** Every test has an agent of its own. */
let scope: `account:${string}`;
let agents = 0;
let sent: Attempt[];
let told: ReplyEnvelope[];

beforeEach(() => {
  scope = `account:agent-${(agents += 1)}`;
  sent = [];
  told = [];
});

function pay(reply: ReplyEnvelope, payment: Partial<Payment> = {}) {
  return payOnce({
    scope,
    order: ORDER,
    price: "1,020 ر.ي",
    send: async (attempt) => {
      sent.push(attempt);
      return reply;
    },
    tell: (ending) => told.push(ending) > 0,
    ...payment,
  });
}

const isOpen = async () => (await openPaidAttempt(scope, ORDER)) !== null;
const pause = () => new Promise((resolve) => setTimeout(resolve, 20));

/** Answers the question which order is meant, and gives what it said. */
const answer = (button: string) => pressInAlert("طلب سابق لم تتأكد نتيجته", button);

test.each<[string, ReplyEnvelope, boolean]>([
  ["done", DONE, false],
  ["refused", { success: false, error: "الرصيد غير كافٍ" }, false],
  ["lost", LOST, true],
  ["empty", { success: false, invalid_response: true }, true],
  ["refused as a request", { success: false, httpStatus: 409 }, true],
])("an order whose answer is %s is told", async (_name, reply, staysOpen) => {
  await pay(reply);
  expect(told.map(isUncertain)).toEqual([staysOpen]);
  expect(await isOpen()).toBe(staysOpen);
  expect(isWorkUnderWay()).toBe(false);
});

test("a like order is sent only as the person says, who reads the price of the open one", async () => {
  await pay(LOST, { price: "300 ر.ي", quote: "q-300" });

  const cancelled = pay(DONE, { price: "100 ر.ي", quote: "q-100" });
  expect(await answer("إلغاء")).toContain("300 ر.ي");
  expect(await cancelled).toBeNull();
  expect(sent).toHaveLength(1);

  const resumed = pay(LOST, { price: "100 ر.ي", quote: "q-100" });
  await answer("متابعة السابق");
  await resumed;
  expect(sent[1]).toEqual({ ...sent[0], isResumed: true });
  expect(told.at(-1)).toMatchObject({ resumedAttempt: true });

  // The same price confirmed once more, and a press on the outcome itself, need no question.
  await pay(LOST, { quote: "q-300" });
  await pay(LOST, { isRetry: true });
  expect(new Set(sent.map(({ id }) => id)).size).toBe(1);

  const another = pay(DONE, { price: "100 ر.ي", quote: "q-100" });
  await answer("عملية جديدة");
  await another;
  expect(sent.at(-1)).toMatchObject({ price: "100 ر.ي", quote: "q-100", isResumed: false });
  expect(sent.at(-1)?.id).not.toBe(sent[0]?.id);
  // How the first one ended has still not been read.
  expect(await openPaidAttempt(scope, ORDER)).toMatchObject({ id: sent[0]!.id });
});

test("of several open orders the person reads each price, and the latest is gone on with", async () => {
  await pay(LOST, { price: "300 ر.ي" });
  const second = pay(LOST, { price: "200 ر.ي" });
  await answer("عملية جديدة");
  await second;
  const third = pay(DONE, { knownOpen: { id: "known", at: 1, quote: "", price: "150 ر.ي" } });
  expect(await answer("متابعة السابق")).toMatch(/200 ر\.ي.*\n.*300 ر\.ي.*\n.*150 ر\.ي/);
  await third;
  expect(sent[2]).toEqual({ ...sent[1], isResumed: true });
});

test("an outcome that nobody was there to read stays open", async () => {
  await pay(DONE, { tell: () => false });
  expect(await isOpen()).toBe(true);
});

test("an outcome that comes while the app is away is read at the return", async () => {
  const visibility = jest.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
  const payment = pay(DONE);
  while (!told.length) await pause();
  await pause();
  expect([await isOpen(), isWorkUnderWay()]).toEqual([true, true]);

  visibility.mockRestore();
  document.dispatchEvent(new Event("visibilitychange"));
  await payment;
  expect([await isOpen(), isWorkUnderWay()]).toEqual([false, false]);
});

test("should Android end the app just as the outcome comes, the phone still knows the order", async () => {
  const kept = () => storage.getItem(`@sarvo_paid_attempts_v1:${scope}`);
  await pay(DONE);
  expect(await isOpen()).toBe(false);
  expect(await kept()).toContain(sent[0]!.id);
  await new Promise((resolve) => setTimeout(resolve, 700));
  expect(await kept()).toBe("{}");
});

test("pressing twice pays once, and both presses are told the outcome", async () => {
  await Promise.all([
    pay(DONE, { prepare: pause }),
    pay(DONE),
    pay(DONE, { order: ["recharge", "another"] }),
  ]);
  expect(sent).toHaveLength(2);
  expect(told).toHaveLength(3);
});

test("a press whose screen was left takes no later one with it", async () => {
  let isLeft = false;
  const first = pay(DONE, { isWanted: () => !isLeft, prepare: pause });
  const second = pay(DONE);
  isLeft = true;
  expect(await first).toBeNull();
  expect(await second).toMatchObject(DONE);
  expect(sent).toHaveLength(1);
});

test("what can't be made ready isn't sent, and the reason is told", async () => {
  await pay(DONE, { prepare: () => Promise.reject(new Error("تعذر رفع الملف.")) });
  await pay(DONE, { prepare: () => Promise.reject(new Error("Network request failed")) });
  const setItem = jest.spyOn(storage, "setItem").mockRejectedValue(new Error("database or disk is full"));
  await pay(DONE);
  setItem.mockRestore();
  expect(told.map(({ error }) => error)).toEqual([
    "تعذر رفع الملف.",
    expect.stringContaining("لم يُخصم شيء"),
    expect.stringContaining("أفرغ بعض مساحة التخزين"),
  ]);
  expect(sent).toEqual([]);
  expect(await isOpen()).toBe(false);
});

test("what was prepared for an order that isn't sent is taken back, but not for one that was sent before", async () => {
  const undone: string[] = [];
  const undoPrepare = async ({ quote }: Attempt) => undone.push(quote);
  let isWanted = true;
  const leave = async () => (isWanted = false);
  await pay(DONE, { quote: "left", isWanted: () => isWanted, prepare: leave, undoPrepare });
  await pay(DONE, { quote: "failed", prepare: () => Promise.reject(new Error("")), undoPrepare });
  await pay(LOST, { quote: "sent", undoPrepare });
  await pay(DONE, { isRetry: true, prepare: () => Promise.reject(new Error("")), undoPrepare });
  expect(undone).toEqual(["left", "failed"]);
});

test("an order that can't be sent again is as open as before", async () => {
  await pay(LOST);
  const tell = jest.fn(() => true);
  await pay(DONE, { isRetry: true, prepare: () => Promise.reject(new Error("تعذر رفع الملف.")), tell });
  const error = expect.stringMatching(/^تعذر رفع الملف\.\n.*لم تتأكد/);
  const ending = { success: false, error, outcomeUnknown: true, resumedAttempt: true };
  expect(tell.mock.calls).toEqual([[ending, { ...sent[0], isResumed: true }]]);
  expect([sent.length, await isOpen()]).toEqual([1, true]);
});

test("an outcome whose telling breaks stays open, and ends the work", async () => {
  const tell = () => Promise.reject(new Error("The screen broke."));
  jest.spyOn(console, "warn").mockImplementation();
  expect(await pay(DONE, { tell })).toMatchObject(DONE);
  expect([await isOpen(), isWorkUnderWay()]).toEqual([true, false]);
  expect(await pay(DONE, { isRetry: true, prepare: () => Promise.reject(new Error()), tell })).toBeTruthy();
  expect(isWorkUnderWay()).toBe(false);
});

test.each([
  ["an earlier", 0, 1],
  ["a later", 1, 0],
])("reading how %s order ended leaves a like one open", async (_name, read, left) => {
  await pay(LOST);
  const newer = pay(LOST);
  await answer("عملية جديدة");
  await newer;
  await settlePaidAttempt(scope, ORDER, sent[read]!.id);
  expect(await openPaidAttempt(scope, ORDER)).toMatchObject({ id: sent[left]!.id });
  await settlePaidAttempt(scope, ORDER, sent[left]!.id);
  expect(await isOpen()).toBe(false);
});

const drawAnew = async () => followDrawing()();

test.each([
  ["is read at the return", async () => undefined, false],
  ["stays open where the session has ended by then", clearAuthSessionAsync, true],
  ["stays open where the app is drawn anew", drawAnew, true],
])("an outcome shown while the app is away %s", async (_name, meanwhile, staysOpen) => {
  await pay(LOST);
  const visibility = jest.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
  const settled = settleShownAttempt(scope, ORDER, sent[0]!.id);
  await meanwhile();
  visibility.mockRestore();
  document.dispatchEvent(new Event("visibilitychange"));
  await settled;
  expect(await isOpen()).toBe(staysOpen);
});

test("an outcome that was there for a blink when everything was drawn anew is open again, for good", async () => {
  await pay(DONE);
  expect(await isOpen()).toBe(false);
  await drawAnew();
  expect(await isOpen()).toBe(true);
  await new Promise((resolve) => setTimeout(resolve, 700));
  expect(await isOpen()).toBe(true);
});
