/*
 * Runs `payOnce` against fixed replies and checks which orders are sent, shown and left open. Most
 * tests call `pay`, which records orders in `sent` and outcomes in `shown`, then read the stored
 * orders back for the agent in `scope`. When an open order raises a question, the test must leave
 * the payment unawaited, press a button through `answer` and only then await it, as the payment
 * can't go on before. Replies that come late are made by hand: the test keeps the `resolve` of a
 * promise and calls it when the other payment has got far enough.
 */
import { speedUpTimers } from "../lib/testing/clock";
import { followDrawing } from "../platform/drawing";
import { storage } from "../platform/storage";
import { pressInAlert } from "../platform/testing/pressInAlert";
import { closeOpenOrder, closeShownOrder, type OpenOrder, readOpenOrders } from "../services/openOrders";
import * as ledger from "../services/operations/ledger";
import type { ReplyEnvelope } from "../services/replies";
import { clearAuthSessionAsync } from "../services/session/secureSession";
import { isWorkUnderWay } from "../services/workUnderWay";
import { isOutcomeNew } from "../ui/justShown";
import { chooseOrder } from "./askWhichOrder";
import { ordersUnderWay } from "./ordersUnderWay";
import { payOnce, type Outcome, type Payment } from "./payOnce";

// The first test reads through `isOutcomeNew` what `payOnce` notes with `noteNewOutcome`, so both
// need the real module.
jest.unmock("../ui/justShown");

/**
 * The three replies used most. `orderState` reads them as "done", "open" and "pending", in this
 * order.
 */
const DONE = { success: true };
const LOST = { success: false, network_error: true };
const ACCEPTED = { success: false, pending: true };

interface Recharge {
  phone: string;
  amount: number;
}

/** Every test has an agent of its own. */
let scope: `account:${string}`;
let agents = 0;
/**
 * Filled by the default `send` and `show` of `pay`. A test that passes its own leaves these arrays
 * empty unless it pushes to them itself.
 */
let sent: OpenOrder<Recharge>[];
let shown: Outcome<Recharge>[];

// A new scope also keeps the tests apart in the map of running requests in `payOnce.ts`, whose
// keys start with the scope.
beforeEach(() => {
  scope = `account:agent-${(agents += 1)}`;
  sent = [];
  shown = [];
});

/**
 * With the default phone, orders of one test share their service and subject, so a lost one raises
 * the question even if the amounts differ. Another phone makes it an order for another line.
 */
const recharge = (amount: number, phone = "771234567") => ({
  subject: phone,
  request: { phone, amount },
  summary: { what: `شحن رصيد ${amount}`, price: `${amount} ر.ي` },
});

/**
 * Whatever is in `payment` replaces the defaults, as it is spread last. The reply is then unused
 * if `send` is among it.
 */
function pay(reply: ReplyEnvelope, payment: Partial<Payment<Recharge>> = {}) {
  return payOnce<Recharge>({
    scope,
    service: "telecom",
    ...recharge(1000),
    send: async (order) => {
      sent.push(order);
      return reply;
    },
    // `push` returns the new length, which is at least 1, so the agent counts as having seen the
    // outcome.
    show: (outcome) => shown.push(outcome) > 0,
    ...payment,
  });
}

/**
 * The newest order comes first, which the tests with two open orders rely on.
 */
const openIds = async () => (await readOpenOrders(scope)).map(({ id }) => id);
const isOpen = async () => (await openIds()).length > 0;
/**
 * Real time, long enough for steps that are under way to finish, and for the next order to get a
 * later `sentAt`.
 */
const pause = () => new Promise((resolve) => setTimeout(resolve, 20));

/** Answers the question which order is meant. Resolves to its message. */
const answer = (button: string) => pressInAlert("طلب سابق لم تتأكد نتيجته", button);

/** Resumes the open order, and returns once that waits for its first reply. */
async function resume() {
  // `storeAgain` gives the order a new `sentAt` before the copy reaches `sendOrder`. A changed
  // time therefore shows that the question was answered and the order stored.
  const sentBefore = (await readOpenOrders(scope))[0]?.sentAt;
  await answer("متابعة السابق");
  // The order is stored again just before.
  while ((await readOpenOrders(scope))[0]?.sentAt === sentBefore) await pause();
  // Lets the copy get from the storage to its wait for the earlier request.
  await pause();
}

// The last column tells whether the order is still stored after its outcome was seen. A pending
// recharge stays, because `closeSeen` closes a pending order only if its service is followed.
test.each<[string, ReplyEnvelope, string, boolean]>([
  ["done", DONE, "done", false],
  ["refused", { success: false, error: "الرصيد غير كافٍ" }, "refused", false],
  ["lost", LOST, "open", true],
  ["accepted", ACCEPTED, "pending", true],
])("an order whose reply is %s is shown, and open orders are kept", async (_name, reply, kind, staysOpen) => {
  await pay(reply);
  expect(shown).toMatchObject([{ kind, reply, isResumed: false }]);
  // The next press, which was meant for something else, can't close it.
  expect(isOutcomeNew()).toBe(true);
  expect(await isOpen()).toBe(staysOpen);
  expect(isWorkUnderWay()).toBe(false);
});

// Same reply as in the last row above, but "music" is a followed service, so `closeSeen` may close
// the pending order.
test("an accepted order that the feature lists itself is closed once its outcome was seen", async () => {
  await pay(ACCEPTED, { service: "music" });
  expect(await isOpen()).toBe(false);
});

// 300 is lost and then 1000 is entered. Going back sends nothing; resuming must send 300 again, as
// the form's 1000 belongs to an order that was never placed.
test("a resumed order is sent again unchanged, whatever was entered", async () => {
  await pay(LOST, recharge(300));

  const cancelled = pay(DONE, recharge(1000));
  expect(await answer("رجوع")).toContain("300 ر.ي");
  expect(await cancelled).toBeNull();
  expect(sent).toHaveLength(1);

  const resumed = pay(DONE, recharge(1000));
  await answer("متابعة السابق");
  expect(await resumed).toMatchObject({
    kind: "done",
    isResumed: true,
    order: { summary: { price: "300 ر.ي" } },
  });
  // Only the time may differ. The id must be the same, as it is the key by which both requests are
  // known to be one order.
  expect(sent[1]).toEqual({ ...sent[0], sentAt: sent[1]?.sentAt });
  expect(await isOpen()).toBe(false);
});

// No button is pressed here, so a question would leave the payment waiting. The last call shows
// that `isWanted` is asked even if the choice is already known.
test("the same quote and a press on the outcome resume the order without a question", async () => {
  await pay(LOST, { quote: "q-300" });
  await pay(LOST, { quote: "q-300" });
  await pay(LOST, { choice: sent[0] });
  expect(new Set(sent.map(({ id }) => id)).size).toBe(1);
  expect(await pay(DONE, { choice: sent[0], isWanted: () => false })).toBeNull();
});

/**
 * Read alone, this is a plain refusal. What it means for the order depends on the requests before
 * it, which the next tests vary.
 */
const REFUSED = { success: false, error: "الطلب مكرر." };

// The first request may have been carried out, so refusing its copy settles nothing and `latestOf`
// keeps the order open. Only a reply that itself says the order was undone, as in the last three
// rows, makes it "refused".
test.each<[ReplyEnvelope, string]>([
  [REFUSED, "open"],
  [{ ...REFUSED, httpStatus: 409 }, "open"],
  [{ undecided: true, status: "failed" }, "open"],
  [{ ...REFUSED, refunded: true }, "refused"],
  [{ ...REFUSED, status: "refunded" }, "refused"],
  [{ ...REFUSED, notSubmitted: true }, "refused"],
])("after %j to a repeated request, the order is %s", async (reply, kind) => {
  await pay(LOST);
  expect(await pay(reply, { choice: sent[0] })).toMatchObject({ kind, reply });
  const open = await readOpenOrders(scope);
  // A refused order was seen and closed, so the list is empty. An open one must carry the mark of
  // its refused copy.
  expect(open.map(({ isRepeatRefused }) => isRepeatRefused)).toEqual(kind === "open" ? [true] : []);
});

/**
 * The order stays stored because nobody saw the outcome, and `markRefused` notes that the request
 * sent at that time was refused.
 */
const missRefusal = () => pay(REFUSED, { show: () => false });

// Here the first request is known to be refused, so a refused copy means that nothing was paid. A
// lost copy still leaves the order open, as that one may have been carried out. Entering 300 only
// raises the question; the order resumed is the first one.
test.each<[ReplyEnvelope, string]>([
  [REFUSED, "refused"],
  [{ ...REFUSED, httpStatus: 409 }, "refused"],
  [DONE, "done"],
  [LOST, "open"],
])("an order whose refusal the agent has missed, and whose copy gets %j, is %s", async (reply, kind) => {
  await missRefusal();
  const next = pay(reply, recharge(300));
  await answer("متابعة السابق");
  expect(await next).toMatchObject({ kind, order: { id: sent[0]?.id } });
  expect(await isOpen()).toBe(kind === "open");
});

// Each refusal is noted with the time of its own request. The first is sent and refused at t1, the
// copy at t2; the third try then finds `refusedAt` and `sentAt` both at t2, so every request so
// far was refused.
test("an order whose refusal the agent has missed twice is still refused", async () => {
  await missRefusal();
  await pause();
  await pay(REFUSED, { choice: (await readOpenOrders<Recharge>(scope))[0], show: () => false });
  expect(await pay(REFUSED, { choice: (await readOpenOrders<Recharge>(scope))[0] })).toMatchObject({
    kind: "refused",
  });
});

// The refusal belongs to t1, but the lost copy was sent at t2. As `refusedAt` (t1) no longer
// equals `sentAt` (t2), later refusals leave the order open, however many come.
test("the first refusal of an order says nothing about a copy whose reply was lost, nor about what a check knows", async () => {
  await missRefusal();
  // The time at which an order was sent tells its requests apart.
  await pause();
  await pay(LOST, { choice: (await readOpenOrders<Recharge>(scope))[0] });
  await pay(REFUSED, { choice: (await readOpenOrders<Recharge>(scope))[0] });
  await pay(REFUSED, { choice: (await readOpenOrders<Recharge>(scope))[0] });
  expect(shown.map(({ kind }) => kind)).toEqual(["open", "open", "open"]);

  // `latestOf` asks `check` before it compares the times, so a known result wins over two
  // refusals.
  await pay(REFUSED, { ...recharge(500, "733333333"), show: () => false });
  const [refused] = await readOpenOrders<Recharge>(scope);
  expect(await pay(REFUSED, { choice: refused, check: async () => DONE })).toMatchObject({ kind: "done" });
});

// Usually the same quote resumes an order without a question, as the third payment does here. Once
// its copy was refused, that would only be refused again, so the fourth payment asks although its
// quote is the same. Choosing a new order then closes the one it replaces, while the unrelated
// order for 200 stays open.
test("an order whose copy was refused is always asked about, until the agent pays for a new one instead", async () => {
  const entered = { ...recharge(300), quote: "q-300" };
  await pay(LOST, recharge(200));
  const first = pay(LOST, entered);
  await answer("عملية جديدة");
  await first;
  // Without a later time for the copy, the check of `sentAt` below couldn't tell the first request
  // from the second.
  await pause();
  await pay(REFUSED, entered);
  expect(sent[2]?.id).toBe(sent[1]?.id);
  // The agent looks for the first request in the log.
  expect((await readOpenOrders(scope))[0]?.sentAt).toBe(sent[1]?.sentAt);

  const summary = { ...entered.summary, price: "310 ر.ي" };
  const next = pay(DONE, { ...entered, summary });
  expect((await answer("عملية جديدة")).match(/ربما تم دفعه/g)).toHaveLength(1);
  await next;
  expect(await openIds()).toEqual([sent[0]?.id]);
});

// Only an order whose copy was refused is replaced by a new one. This one was merely lost, so both
// stay.
test("an equal order leaves the earlier one open, which can still be resumed", async () => {
  await pay(LOST);
  const second = pay(LOST);
  await answer("عملية جديدة");
  await second;
  expect(await openIds()).toEqual([sent[1]?.id, sent[0]?.id]);
});

// The pending order for 500 turns out to be successful in the log, so its result is told and it is
// closed whichever button is pressed. The lost order for 300 stays in all three cases: resuming it
// sends it again, but that reply is lost, too.
test.each(["عملية جديدة", "رجوع", "متابعة السابق"])(
  "the question about a lost order also tells the result of an equal one, which is closed after «%s»",
  async (button) => {
    await pay({ ...ACCEPTED, operationRef: "5000000001" }, recharge(500));
    await pay(LOST, recharge(300));
    const listed = { status: "success" } as ledger.OperationRecord;
    jest.spyOn(ledger, "findOperationByReference").mockResolvedValueOnce(listed);
    const next = pay(LOST, recharge(500));
    expect(await answer(button)).toMatch(/^عملية سابقة ناجحة: شحن رصيد 500 /m);
    await next;
    const newest = button === "عملية جديدة" ? [sent[2]?.id] : [];
    expect(await openIds()).toEqual([...newest, sent[1]?.id]);
  },
);

// The question lists an equal order first, and otherwise the newest. For 300 that gives 300, 200;
// for 1000 it gives 200, 300, so the second button resumes the order for 300.
test("a new order leaves the earlier one open, and the agent can resume either", async () => {
  await pay(LOST, recharge(300));
  const second = pay(LOST, recharge(200));
  await answer("عملية جديدة");
  await second;
  expect(sent[1]?.id).not.toBe(sent[0]?.id);

  const same = pay(DONE, recharge(300));
  expect(await answer("رجوع")).toMatch(/^.*300 ر\.ي.*\n.*200 ر\.ي/);
  expect(await same).toBeNull();
  const third = pay(DONE);
  expect(await answer("متابعة السابق 2")).toMatch(/^.*200 ر\.ي.*\n.*300 ر\.ي/);
  await third;
  expect(sent[2]).toMatchObject({ id: sent[0]?.id, request: { amount: 300 } });
  expect(await openIds()).toEqual([sent[1]?.id]);
});

// Only the lost order for 300 is asked about when 1000 is entered. Once that is done, the pending
// 200 is left, and the next payment of 1000 goes through without a question; only entering 200
// again asks.
test("a lost order comes before a newer pending one, which only asks about an equal order", async () => {
  await pay(LOST, recharge(300));
  const pending = pay(ACCEPTED, recharge(200));
  await answer("عملية جديدة");
  await pending;

  const next = pay(DONE);
  expect(await answer("متابعة السابق")).not.toContain("200 ر.ي");
  await next;
  expect(sent[2]?.id).toBe(sent[0]?.id);

  await pay(DONE);
  const equal = pay(DONE, recharge(200));
  await answer("متابعة السابق");
  await equal;
  expect(sent.at(-1)?.id).toBe(sent[1]?.id);
});

// Nobody answers an alert here, so a question about either order would keep `Promise.all` from
// resolving.
test("another line and another service aren't asked about, and don't wait for each other", async () => {
  await pay(LOST);
  const send = () => pause().then(() => LOST);
  await Promise.all(
    [
      { ...recharge(1000, "733333333"), send },
      { service: "store" as const, send },
    ].map((other) => pay(LOST, other)),
  );
  expect(shown).toHaveLength(3);
});

// Calls `chooseOrder` directly with a list of its own. `sentAt` counts milliseconds since 1970, so
// 1 makes the order decades old.
test("an old order that the feature lists only asks about an equal order", async () => {
  const listed = { ...recharge(150), id: "listed", service: "telecom" as const, quote: "", sentAt: 1 };
  const enter = (amount: number) => chooseOrder({ scope, service: "telecom", ...recharge(amount) }, [listed]);
  expect(await enter(1000)).toBe("new");
  const equal = enter(150);
  await answer("متابعة السابق");
  expect(await equal).toBe(listed);
});

// A telecom order that was missed stays open as it is. A done order of a followed service is also
// marked as pending by `sendAndRead`, which is why entering 300 raises no question, and only the
// equal order does.
test("an order stays open if the agent couldn't see its outcome", async () => {
  await pay(DONE, { show: () => false });
  expect(await isOpen()).toBe(true);
  await pay(DONE, { service: "music", show: () => false });
  // The feature lists it, so only an equal order asks about it.
  await pay(DONE, { ...recharge(300), service: "music" });
  expect(sent).toHaveLength(3);
  const equal = pay(DONE, { service: "music" });
  await answer("متابعة السابق");
  await equal;
});

// Without a subject, only the texts tell orders apart. Variant Arabic spellings, double spaces and
// a final full stop don't matter, but other emoji, other separators in a number (1.125 and 1,125)
// or another account name make it a different order. In those rows a question would go unanswered
// and the test would time out.
test.each<[first: string, then: string, isSame: boolean, account?: string]>([
  ["صورة «إزالة الخلفيّة لمؤسسة أحمد»", "صورة «ازالة  الخلفية لموسسة احمد.»", true],
  ["صورة «🎉»", "صورة «🌹»", false],
  ["إرسال $1.125", "إرسال $1,125", false],
  ["متابعون (1,000)", "متابعون (1,000)", false, "ahmed_ali"],
])("after %s, %s is the same order: %s", async (first, then, isSame, account = "ahmed.ali") => {
  const order = (what: string, forWhom: string) =>
    pay(DONE, { service: "picture", subject: "", summary: { what, forWhom, price: "" }, show: () => false });
  await order(first, "ahmed.ali");
  const next = order(then, account);
  if (isSame) await answer("متابعة السابق");
  await next;
  expect(new Set(sent.map(({ id }) => id)).size).toBe(isSame ? 1 : 2);
});

// `show` has returned, but `payOnce` still waits for the foreground. Until then the order stays
// stored and the work counts as under way, so no sign-out or update can come in between.
test.each([
  ["known", DONE, false],
  ["lost", LOST, true],
])(
  "a %s outcome that comes in the background is seen when the agent returns",
  async (_, reply, staysOpen) => {
    const visibility = jest.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
    const payment = pay(reply);
    while (!shown.length) await pause();
    await pause();
    expect([await isOpen(), isWorkUnderWay()]).toEqual([true, true]);

    // The state must be visible again before the event, as the event only says that it has
    // changed.
    visibility.mockRestore();
    document.dispatchEvent(new Event("visibilitychange"));
    await payment;
    expect([await isOpen(), isWorkUnderWay()]).toEqual([staysOpen, false]);
  },
);

// Closing takes effect at once for `readOpenOrders`, but reaches the storage with a delay. The 700
// ms must be longer than that delay.
test("if Android ends the app just as the outcome appears, the phone still knows the order", async () => {
  const stored = () => storage.getItem(`@sarvo_open_orders_v1:${scope}`);
  await pay(DONE);
  expect(await isOpen()).toBe(false);
  expect(await stored()).toContain(sent[0]!.id);
  await new Promise((resolve) => setTimeout(resolve, 700));
  expect(await stored()).toBe("[]");
});

// An order is only stored after its preparation, so the second payment finds nothing to ask about.
// Meanwhile `ordersUnderWay` knows the first, and forgets it once its payment has ended.
test("an order that looks like one whose upload is still running is placed beside it", async () => {
  let endUpload = () => {};
  const upload = new Promise<void>((resolve) => (endUpload = resolve));
  const first = pay(DONE, { prepare: () => upload });
  await pay(DONE);
  expect(ordersUnderWay(scope, "telecom")).toHaveLength(1);
  endUpload();
  await first;
  expect(new Set(sent.map(({ id }) => id)).size).toBe(2);
  expect(ordersUnderWay(scope, "telecom")).toEqual([]);
});

// The copy must not overtake the first request. When that is answered with LOST, the first payment
// resolves to null, because a newer request of the same order will bring the outcome.
test("an order that is resumed while its first reply is awaited is sent again after it, for the new payment", async () => {
  let reply = (_: ReplyEnvelope) => {};
  const send = jest.fn((order: OpenOrder<Recharge>, _isResumed: boolean) => {
    sent.push(order);
    return new Promise<ReplyEnvelope>((resolve) => (reply = resolve));
  });
  const first = pay(DONE, { send });
  while (!sent.length) await pause();
  const resumed = pay(DONE);
  await resume();
  expect(sent).toHaveLength(1);
  reply(LOST);
  expect(await first).toBeNull();
  expect(await resumed).toMatchObject({ kind: "done", isResumed: true, order: { id: sent[0]?.id } });
});

// The copy was chosen before the first refusal was known, so `latestOf` alone would keep the order
// open. `saysMore` then sees that the earlier request was refused as well as the copy, and takes
// the earlier outcome.
test("an order whose first request was refused while it was resumed is refused, and not open", async () => {
  let reply = (_: ReplyEnvelope) => {};
  const first = pay(DONE, { send: () => new Promise((resolve) => (reply = resolve)) });
  while (!(await isOpen())) await pause();
  const resumed = pay(REFUSED);
  await resume();
  reply(REFUSED);
  expect(await first).toBeNull();
  expect(await resumed).toMatchObject({ kind: "refused", isResumed: true });
  expect(await isOpen()).toBe(false);
});

// `waitAtMost` gives up on the first request after `PATIENCE_MS`, 8 seconds, which the faster
// timers shorten. The late LOST at the end must not be shown: two outcomes come from the two later
// payments, and none from the first.
test.each<[ReplyEnvelope, string]>([
  [DONE, "done"],
  // The server may still be carrying out the first request.
  [{ success: false, error: "الطلب مكرر." }, "open"],
])("an order whose first request gets no reply is sent again after a while (%j)", async (second, kind) => {
  let reply = (_: ReplyEnvelope) => {};
  const first = pay(DONE, { send: () => new Promise((resolve) => (reply = resolve)) });
  while (!(await isOpen())) await pause();
  const resumed = pay(second);
  const timers = speedUpTimers(100);
  await answer("متابعة السابق");
  expect(await resumed).toMatchObject({ kind, isResumed: true });
  expect(await isOpen()).toBe(kind === "open");
  expect(await pay(second, { choice: sent[0] })).toMatchObject({ kind });
  timers.mockRestore();
  reply(LOST);
  expect(await first).toBeNull();
  expect(shown).toHaveLength(2);
});

// The first payment shows DONE although it isn't the newest, because an accepted order is worth
// showing. `closeSeen` leaves the order open as long as the copy runs. When the copy's reply is
// lost, the earlier DONE says more and becomes its outcome, too.
test("if an order is sent again and only its first reply comes, that reply counts for both payments", async () => {
  const replies: ((reply: ReplyEnvelope) => void)[] = [];
  const send = () => new Promise<ReplyEnvelope>((resolve) => replies.push(resolve));
  const first = pay(DONE, { send });
  while (!replies.length) await pause();
  const resumed = pay(DONE, { send });
  await resume();
  replies[0]?.(DONE);
  await first;
  // Longer than the delay after which a closed order leaves the storage, so a closing that was
  // merely late would show.
  await new Promise((resolve) => setTimeout(resolve, 700));
  expect(await isOpen()).toBe(true);
  replies[1]?.(LOST);
  expect(await resumed).toMatchObject({ kind: "done", isResumed: true });
  expect(await isOpen()).toBe(false);
});

// `sendOrder` checks the owner again after the wait, as the copy would otherwise be paid by
// whoever is signed in by then. The first `send` records nothing, so `sent` must stay empty.
test("an order that waits for its first reply isn't sent again after a change of account", async () => {
  let reply = (_: ReplyEnvelope) => {};
  const first = pay(DONE, { send: () => new Promise((resolve) => (reply = resolve)) });
  while (!(await isOpen())) await pause();
  const resumed = pay(DONE);
  await resume();
  await clearAuthSessionAsync();
  reply(LOST);
  await first;
  expect(await resumed).toBeNull();
  expect(sent).toEqual([]);
});

// The error comes after `send`, so the money may be gone. `sendOrder` turns it into the reply of a
// broken connection, and never into "unsent".
test("a failure after the order was sent leaves it open, and isn't shown as an order that wasn't sent", async () => {
  const stateOf = () => {
    throw new TypeError("reply.order is undefined");
  };
  expect(await pay(DONE, { stateOf })).toMatchObject({ kind: "open" });
  expect(await isOpen()).toBe(true);
});

// `check` gets the order with its new time and the reply to the copy. If it fails, the reply
// itself counts, here "pending". After LOST it isn't called at all, which is why it has run only
// once in the end.
test("a resumed order is shown as it is by now, and not as its first reply says", async () => {
  await pay(LOST);
  const check = jest.fn(async () => DONE);
  await pay(ACCEPTED, { choice: sent[0], check });
  expect(check).toHaveBeenCalledWith(sent[1], ACCEPTED);
  await pay(ACCEPTED, { choice: sent[0], check: () => Promise.reject(new Error("Network request failed")) });
  await pay(LOST, { choice: sent[0], check });
  expect(shown.map(({ kind }) => kind)).toEqual(["open", "done", "pending", "open"]);
  expect(check).toHaveBeenCalledTimes(1);
});

// Without a `check`, the operations log is asked about a pending order of a service that isn't
// followed. A refund is listed with the status "success", yet the order counts as refused.
test.each([
  ["done", { status: "success" }, "done"],
  ["refunded", { status: "success", kind: "refund" }, "refused"],
  ["under review", { status: "review" }, "pending"],
])("a resumed order that the log lists as %s is shown like that", async (_, listed, kind) => {
  const accepted = { pending: true, operationState: "processing", operationRef: "5000000001" };
  await pay(accepted);
  jest.spyOn(ledger, "findOperationByReference").mockResolvedValueOnce(listed as ledger.OperationRecord);
  expect(await pay(accepted, { choice: sent[0] })).toMatchObject({ kind });
});

// This `check` never resolves, so the outcome appears only once the patience of 8 seconds is over.
// The limit of 5 seconds for the test fails it if the faster timers don't take effect.
test("a slow check doesn't hold back the outcome of a resumed order", async () => {
  await pay(LOST);
  const timers = speedUpTimers(100);
  const check = () => new Promise<null>(() => undefined);
  expect(await pay(DONE, { choice: sent[0], check })).toMatchObject({ kind: "done" });
  timers.mockRestore();
}, 5000);

// `prepare` takes at least about 20 ms, so a time taken when the order was entered would fail the
// check against `enteredAt + 10`.
test("an order is stored and sent as its preparation completed it", async () => {
  const prepare = async ({ request }: OpenOrder<Recharge>) => pause().then(() => ({ ...request, amount: 5 }));
  const enteredAt = Date.now();
  await pay(LOST, { prepare });
  expect(sent[0]?.request.amount).toBe(5);
  // The server may still get it for a while after that.
  expect(sent[0]?.sentAt).toBeGreaterThan(enteredAt + 10);
  expect(await readOpenOrders(scope)).toMatchObject([{ request: { amount: 5 } }]);
});

// The four reasons come in the order of the steps: reading, preparing twice, storing. A text
// written for the agent is passed on, while a technical message such as "Network request failed"
// is replaced by `NOT_PREPARED`.
test("an order isn't sent if it can't be prepared or stored, or if the open ones can't be read, and the reason is shown", async () => {
  jest.spyOn(storage, "getItem").mockRejectedValueOnce(new Error("busy"));
  await pay(DONE);
  await pay(DONE, { prepare: () => Promise.reject(new Error("تعذر رفع الملف.")) });
  await pay(DONE, { prepare: () => Promise.reject(new Error("Network request failed")) });
  const setItem = jest.spyOn(storage, "setItem").mockRejectedValue(new Error("database or disk is full"));
  await pay(DONE);
  setItem.mockRestore();
  expect(shown).toEqual([
    { kind: "unsent", reason: expect.stringContaining("تعذر قراءة الطلبات السابقة") },
    { kind: "unsent", reason: "تعذر رفع الملف." },
    { kind: "unsent", reason: expect.stringContaining("لم يُخصم شيء") },
    { kind: "unsent", reason: expect.stringContaining("احذف من الهاتف صورًا") },
  ]);
  expect(sent).toEqual([]);
  expect(await isOpen()).toBe(false);
});

// `storeAgain` ignores the failed write, since the order is already stored from its first request
// and that one wasn't refused.
test("with a full storage, an open order is still known and can be resumed", async () => {
  await pay(LOST);
  const setItem = jest.spyOn(storage, "setItem").mockRejectedValue(new Error("database or disk is full"));
  const next = pay(LOST);
  await answer("متابعة السابق");
  await next;
  setItem.mockRestore();
  expect(sent[1]?.id).toBe(sent[0]?.id);
  expect(await isOpen()).toBe(true);
});

// If the new time can't be stored, `refusedAt` would still equal the stored `sentAt` after a
// second request, and a lost copy would later pass for refused. So `storeAgain` rejects and
// nothing is sent, which leaves the next refusal valid.
test("a refused order isn't sent again unless that is stored, as its refusal would then count for both requests", async () => {
  await missRefusal();
  await pause();
  const setItem = jest.spyOn(storage, "setItem").mockRejectedValue(new Error("database or disk is full"));
  await pay(DONE, { choice: (await readOpenOrders<Recharge>(scope))[0], show: () => false });
  setItem.mockRestore();
  expect(sent).toHaveLength(1);
  expect(await pay(REFUSED, { choice: (await readOpenOrders<Recharge>(scope))[0] })).toMatchObject({
    kind: "refused",
  });
});

// "left" is given up during its preparation and "failed" breaks in it, so both are undone. "sent"
// has left the phone, and its upload may be needed even though the reply was lost.
test("the preparation of an order that isn't sent is undone", async () => {
  const undone: string[] = [];
  const undoPrepare = async ({ quote }: OpenOrder) => undone.push(quote);
  let isWanted = true;
  const leave = async () => {
    isWanted = false;
  };
  await pay(DONE, { quote: "left", isWanted: () => isWanted, prepare: leave, undoPrepare });
  await pay(DONE, { quote: "failed", prepare: () => Promise.reject(new Error("")), undoPrepare });
  await pay(LOST, { quote: "sent", undoPrepare });
  expect(undone).toEqual(["left", "failed"]);
});

// The write succeeds, and only then the session ends. `prepareAndStore` therefore has to ask once
// more after storing, and take the order out of the storage again.
test("an order whose account has changed while it was being stored is neither sent nor open", async () => {
  const { setItem } = storage;
  jest.spyOn(storage, "setItem").mockImplementationOnce(async (...entry) => {
    await setItem(...entry);
    await clearAuthSessionAsync();
  });
  const undoPrepare = jest.fn(async () => undefined);
  expect(await pay(DONE, { undoPrepare })).toBeNull();
  expect(undoPrepare).toHaveBeenCalled();
  expect([sent, await isOpen()]).toEqual([[], false]);
});

// `showSafely` turns the error into "not seen" and warns, hence the silenced console. The work
// must end all the same, or the agent could never sign out.
test("an outcome that can't be shown stays open, and ends the work", async () => {
  jest.spyOn(console, "warn").mockImplementation();
  const show = () => Promise.reject(new Error("The screen broke."));
  expect(await pay(DONE, { show })).toMatchObject({ kind: "done" });
  expect([await isOpen(), isWorkUnderWay()]).toEqual([true, false]);
});

const redraw = async () => followDrawing()();

// `closeShownOrder` isn't awaited at first, as it only settles after the return to the foreground.
// By then the same session and the same drawing must still be there, or nobody can have seen the
// outcome.
test.each([
  ["counts as seen when the agent returns", async () => undefined, false],
  ["stays open if the session has ended by then", clearAuthSessionAsync, true],
  ["stays open if Android has redrawn the app", redraw, true],
])("an outcome shown while the app is in the background %s", async (_name, meanwhile, staysOpen) => {
  await pay(LOST);
  const visibility = jest.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
  const closed = closeShownOrder(scope, sent[0]!.id);
  await meanwhile();
  visibility.mockRestore();
  document.dispatchEvent(new Event("visibilitychange"));
  await closed;
  expect(await isOpen()).toBe(staysOpen);
});

// The redraw takes back a closing that hasn't reached the storage yet. After 700 ms the delayed
// write must not close the order after all, whereas `closeOpenOrder` still does so at once.
test("an outcome that was only visible for an instant before a redraw is open again, for good", async () => {
  await pay(DONE);
  expect(await isOpen()).toBe(false);
  await redraw();
  expect(await isOpen()).toBe(true);
  await new Promise((resolve) => setTimeout(resolve, 700));
  expect(await isOpen()).toBe(true);
  await closeOpenOrder(scope, sent[0]!.id);
  expect(await isOpen()).toBe(false);
});
