/**
 * Checks how long a paid order stays open when the phone's clock is wrong, and which orders
 * outlive a restart. Each start loads the modules anew under a mocked `Date.now`, so that storage
 * alone links one start to the next. Tests use scopes of their own, which keeps their stored
 * orders apart.
 */
const HOUR = 60 * 60 * 1000;
const SOLD_AT = Date.parse("2027-01-10T10:00:00Z");
const ORDER = ["recharge", "771234567", 1000];

// Expo refuses to be loaded twice in one page, which is what starting anew does here.
jest.mock("expo", () => ({ requireOptionalNativeModule: () => null }));

afterEach(() => {
  // Gives `Date.now` back, so that no test inherits the clock of the one before.
  jest.restoreAllMocks();
});

/** How many hours the phone's clock is ahead: when the last reply came, if any did, and when the order is looked up. */
type Clock = [atReply: number | null, now: number];

/** The app as it starts anew at that moment: only what was stored is still known. */
function startApp(time: number, [atReply, now]: Clock) {
  // Must come before both modules are loaded: it empties their state, and `paidAttempts` then
  // shares the `serverClock` instance that gets the date below.
  jest.resetModules();
  const attempts = jest.requireActual<typeof import("./paidAttempts")>("./paidAttempts");
  const { noteServerDate } = jest.requireActual<typeof import("./serverClock")>("./serverClock");
  const clock = jest.spyOn(Date, "now");
  if (atReply !== null) {
    clock.mockReturnValue(time + atReply * HOUR);
    // The date text has no milliseconds. SOLD_AT is a whole second, so the exact comparison of
    // `at` still holds.
    noteServerDate(new Date(time).toUTCString());
  }
  // Set after the reply, so the phone's clock can change in between: with [48, 0] it is put right
  // only then.
  clock.mockReturnValue(time + now * HOUR);
  return attempts;
}

// The limit is 24 hours by the server's clock, hence 23 stays open and 25 doesn't. Without a reply
// before the sale, `agesFrom` is stored as 0 and the age counts from the next reading.
test.each<[string, sale: Clock, hoursLater: number, next: Clock, staysOpen: boolean]>([
  ["with the right time", [0, 0], 23, [0, 0], true],
  ["with the right time", [0, 0], 25, [0, 0], false],
  ["two days behind, and put right since", [-48, -48], 1, [0, 0], true],
  ["two days behind, and put right since", [-48, -48], 25, [0, 0], false],
  ["two days behind before any reply", [null, -48], 1, [0, 0], true],
  ["just put right from two days ahead", [48, 0], 1, [0, 0], true],
  ["right, and two days ahead since", [0, 0], 1, [48, 48], true],
  ["right, and two days ahead without a reply since", [0, 0], 1, [null, 48], true],
  ["two days behind, and put right after the next start", [-48, -48], 1, [-48, 0], true],
])("an order sent by a phone %s (%#)", async (_clock, sale, hoursLater, next, staysOpen) => {
  // The row number in the title keeps apart the scopes of rows with the same words.
  const scope = `account:clock-${expect.getState().currentTestName}` as const;
  await startApp(SOLD_AT, sale).keepPaidAttempt(scope, ORDER, { id: "first", quote: "", price: "" });
  const open = await startApp(SOLD_AT + hoursLater * HOUR, next).openPaidAttempt(scope, ORDER);
  expect(open !== null).toBe(staysOpen);
  // The person is asked about it by the time of the sale.
  if (open && sale[0] !== null) expect(open.at).toBe(SOLD_AT);
});

test.each([
  ["by the phone's clock alone", ORDER],
  ["with the mode of the recharge", ["recharge", "771234567", "credit", 1000]],
])("an order that an earlier version stored %s isn't forgotten", async (_how, order) => {
  const scope = `account:earlier-${order.length}` as const;
  const { storage } = jest.requireActual<typeof import("../platform/storage")>("../platform/storage");
  // It has no `agesFrom`, so its age starts when it is read; by `at` it would be 49 hours old and
  // dropped.
  const attempt = { id: "first", at: SOLD_AT - 48 * HOUR, quote: "", price: "" };
  // The name with "credit" is read as the one without it, which is how ORDER finds it.
  const stored = { [JSON.stringify(order)]: attempt };
  await storage.setItem(`@sarvo_paid_attempts_v1:${scope}`, JSON.stringify(stored));
  expect(await startApp(SOLD_AT + HOUR, [0, 0]).openPaidAttempt(scope, ORDER)).toMatchObject(attempt);
});

test("a customer's open order is remembered while another's like one is paid, also after a restart", async () => {
  const scope = "account:two-customers";
  const attempt = { quote: "", price: "" };
  const { keepPaidAttempt } = startApp(SOLD_AT, [0, 0]);
  await keepPaidAttempt(scope, ORDER, { id: "first", ...attempt });
  await keepPaidAttempt(scope, ORDER, { id: "second", ...attempt });
  const { openPaidAttempt, settlePaidAttempt } = startApp(SOLD_AT, [0, 0]);
  // Both have the same `at`, so the stored order of the list decides which is the latest.
  expect(await openPaidAttempt(scope, ORDER)).toMatchObject({ id: "second" });
  await settlePaidAttempt(scope, ORDER, "second");
  expect(await openPaidAttempt(scope, ORDER)).toMatchObject({ id: "first" });
});

test("where the app runs for days, an old order is given up once a like one is sent", async () => {
  const scope = "account:long-run";
  const attempt = { quote: "", price: "" };
  const { keepPaidAttempt, openPaidAttempts } = startApp(SOLD_AT, [0, 0]);
  const { noteServerDate } = jest.requireActual<typeof import("./serverClock")>("./serverClock");
  await keepPaidAttempt(scope, ORDER, { id: "first", ...attempt });
  // No restart here: the server's time moves on 25 hours while the list stays in memory.
  noteServerDate(new Date(SOLD_AT + 25 * HOUR).toUTCString());
  // Looking up doesn't check the age; only keeping a like order drops the old one.
  expect(await openPaidAttempts(scope, ORDER)).toHaveLength(1);
  await keepPaidAttempt(scope, ORDER, { id: "second", ...attempt });
  expect(await openPaidAttempts(scope, ORDER)).toMatchObject([{ id: "second" }]);
});
