/**
 * Checks that open orders survive restarts, wrong phone clocks, failing storage and data written
 * by other versions. `startApp` plays a restart: it loads the modules afresh under a chosen clock,
 * so a test sees only what an earlier start has stored. Tests store orders through one start and
 * read them through the next. The storage is shared by the whole file, so each test uses an
 * account scope of its own.
 */
const HOUR = 60 * 60 * 1000;
const SOLD_AT = Date.parse("2027-01-10T10:00:00Z");

// Expo refuses to be loaded twice in one page, which is what a restart does here.
jest.mock("expo", () => ({ requireOptionalNativeModule: () => null }));

afterEach(() => {
  jest.restoreAllMocks();
});

/** How many hours the phone's clock is ahead: when the last reply came (null without one), and now. */
type Clock = [atReply: number | null, now: number];

/** Restarts the app at that time: only what was stored is still known. */
function startApp(time: number, [atReply, now]: Clock) {
  // Drops the loaded modules with their maps of held orders and their known server time. The
  // functions returned by an earlier start keep working on that start's state.
  jest.resetModules();
  const openOrders = jest.requireActual<typeof import("./openOrders")>("./openOrders");
  const { noteServerDate, correctedNow } =
    jest.requireActual<typeof import("./serverClock")>("./serverClock");
  const clock = jest.spyOn(Date, "now");
  // With `atReply` -48, the phone reads two days before `time` while the server's date says
  // `time`, so the app can learn the difference. With null it has only the phone's clock.
  if (atReply !== null) {
    clock.mockReturnValue(time + atReply * HOUR);
    noteServerDate(new Date(time).toUTCString());
  }
  clock.mockReturnValue(time + now * HOUR);
  const order = (id: string) => ({
    id,
    service: "telecom" as const,
    subject: "771234567",
    request: { amount: 1000 },
    summary: { what: "شحن رصيد", price: "1,020 ر.ي", forWhom: "سالم" },
    quote: "q-1020",
    sentAt: correctedNow().getTime(),
  });
  return { ...openOrders, order, noteServerDate };
}

// Orders last 24 hours, so 23 and 25 lie on either side of the limit. In the row with null at the
// sale, the order is stored with `agesFrom` 0, and its age counts from the first read after the
// restart. In the rows whose phone ends up 48 hours ahead, an order that is one hour old would
// seem 49 hours old by the phone.
test.each<[string, sale: Clock, hoursLater: number, next: Clock, staysOpen: boolean]>([
  ["with the right time", [0, 0], 23, [0, 0], true],
  ["with the right time", [0, 0], 25, [0, 0], false],
  ["two days behind, and corrected since", [-48, -48], 1, [0, 0], true],
  ["two days behind, and corrected since", [-48, -48], 25, [0, 0], false],
  ["two days behind before any reply", [null, -48], 1, [0, 0], true],
  ["just corrected from two days ahead", [48, 0], 1, [0, 0], true],
  ["right, and two days ahead since", [0, 0], 1, [48, 48], true],
  ["right, and two days ahead without a reply since", [0, 0], 1, [null, 48], true],
  ["two days behind, and corrected after the restart", [-48, -48], 1, [-48, 0], true],
])("an order sent by a phone %s (%#)", async (_clock, sale, hoursLater, next, staysOpen) => {
  // The test's name includes the row's index, so rows with the same description still get separate
  // accounts.
  const scope = `account:clock-${expect.getState().currentTestName}` as const;
  const before = startApp(SOLD_AT, sale);
  const order = before.order("first");
  await before.keepOpenOrder(scope, order);
  const open = await startApp(SOLD_AT + hoursLater * HOUR, next).readOpenOrders(scope);
  // `toEqual` also shows that the internal `agesFrom` isn't handed out.
  expect(open).toEqual(staysOpen ? [order] : []);
  // The question names the time of the sale.
  if (sale[0] !== null) expect(order.sentAt).toBe(SOLD_AT);
});

test("orders that are stored at the same time, or while the others can't be read, replace none", async () => {
  const scope = "account:full-phone";
  const { keepOpenOrder, order } = startApp(SOLD_AT, [0, 0]);
  // Both calls start before either has stored anything. If they weren't queued, both would read an
  // empty list, and the later write would drop the other order.
  await Promise.all(["first", "second"].map((id) => keepOpenOrder(scope, order(id))));

  const restarted = startApp(SOLD_AT, [0, 0]);
  const { storage } = jest.requireActual<typeof import("../platform/storage")>("../platform/storage");
  // After the restart nothing is held in memory, so both calls below have to read the storage. If
  // a failed read counted as an empty list, storing the third order would erase the first two.
  const read = jest.spyOn(storage, "getItem").mockRejectedValue(new Error("busy"));
  await expect(restarted.readOpenOrders(scope)).rejects.toThrow("busy");
  await expect(restarted.keepOpenOrder(scope, order("third"))).rejects.toThrow("busy");
  read.mockRestore();
  expect(await restarted.readOpenOrders(scope)).toMatchObject([{ id: "second" }, { id: "first" }]);
});

test("all open orders are known after a restart, with what the server has said about them", async () => {
  const scope = "account:two-customers";
  const { keepOpenOrder, markOrderPending, markRepeatRefused, order } = startApp(SOLD_AT, [0, 0]);
  await keepOpenOrder(scope, order("first"));
  await keepOpenOrder(scope, order("second"));
  await markOrderPending(scope, "first", "5123456789");
  await markRepeatRefused(scope, "second", SOLD_AT);
  const { readOpenOrders, closeOpenOrder } = startApp(SOLD_AT, [0, 0]);
  const first = { id: "first", isPending: true, reference: "5123456789" };
  // The second order comes first because it was placed later; noting a reply changes an order in
  // place and doesn't move it.
  expect(await readOpenOrders(scope)).toMatchObject([{ id: "second", isRepeatRefused: true }, first]);
  await closeOpenOrder(scope, "second");
  expect(await readOpenOrders(scope)).toMatchObject([first]);
});

test("what an earlier version stored of a password or an expired order is deleted when the orders are next read", async () => {
  const scope = "account:earlier-version";
  const key = `@sarvo_open_orders_v1:${scope}`;
  const { keepOpenOrder, order } = startApp(SOLD_AT, [0, 0]);
  // This order carries the secret as the customer's name. It is 23 hours old when the second one
  // is stored, so it is still kept then, and 25 hours old at the last read, which drops it.
  await keepOpenOrder(scope, {
    ...order("first"),
    summary: { what: "نتفلكس", price: "", forWhom: "secret" },
  });
  const player = { key: "playerId", label: "معرف اللاعب", value: "7001" };
  const customer = [player, { key: "pwd", label: "الباسورد", value: "secret" }];
  const later = startApp(SOLD_AT + 23 * HOUR, [0, 0]);
  // Storing doesn't filter the request, so the password does reach the storage here. It is removed
  // when a fresh start reads the list.
  await later.keepOpenOrder(scope, { ...later.order("second"), request: { title: "ببجي", customer } });

  const { readOpenOrders } = startApp(SOLD_AT + 25 * HOUR, [0, 0]);
  const { storage } = jest.requireActual<typeof import("../platform/storage")>("../platform/storage");
  expect(await readOpenOrders(scope)).toMatchObject([
    { id: "second", request: { title: "ببجي", customer: [player] } },
  ]);
  // Reading alone must have rewritten the stored list; hiding the secret from the result wouldn't
  // be enough.
  expect(await storage.getItem(key)).not.toContain("secret");
});

describe("after the rollback of an update that stored", () => {
  const scope = "account:rolled-back";
  const key = `@sarvo_open_orders_v1:${scope}`;
  const restart = () => {
    const app = startApp(SOLD_AT, [0, 0]);
    return { ...app, ...jest.requireActual<typeof import("../platform/storage")>("../platform/storage") };
  };

  test("more about an order, nothing of that gets lost", async () => {
    const { keepOpenOrder, order, storage } = restart();
    const { summary } = order("first");
    const files = [{ identity: "9x9 5", length: 3 }];
    const description = { words: ["زفة"], choices: [], files, singers: 2 };
    const later = { ...order("first"), branch: "عدن", summary: { ...summary, note: "للمحل", description } };
    // Written directly to the storage, with fields that `OpenOrder` doesn't have, such as `branch`
    // and the summary's `note`. Storing the second order then rewrites the whole list, which must
    // not strip them.
    await storage.setItem(key, JSON.stringify([{ ...later, agesFrom: SOLD_AT }]));
    await keepOpenOrder(scope, order("second"));
    expect(await restart().readOpenOrders(scope)).toEqual([order("second"), later]);
  });

  test.each([
    ["another shape", '{"orders":[{"id":"first"}]}', []],
    ["an order without an id", '[{"id":"first"},{"key":"second"}]', [{ id: "first" }]],
  ])("%s, the list is kept under another key, and orders can be placed", async (_, stored, known) => {
    // Both rows use the same scope, so what the row before left is removed first. The first backup
    // key is already taken, which forces the list to go to `:unreadable:2` instead of overwriting
    // the earlier one.
    const { storage, readOpenOrders, keepOpenOrder, order } = restart();
    await storage.multiRemove(await storage.getAllKeys());
    await storage.multiSet([
      [key, stored],
      [`${key}:unreadable`, "earlier"],
    ]);
    // While the backup can't be written, reading has to fail and leave the original list alone, as
    // it would otherwise be the only copy that gets lost.
    const write = jest.spyOn(storage, "setItem").mockRejectedValue(new Error("full"));
    await expect(readOpenOrders(scope)).rejects.toThrow("full");
    write.mockRestore();
    expect(await storage.getItem(key)).toBe(stored);

    await keepOpenOrder(scope, order("new"));
    // Entries with an id are still used, after the new order; the one without an id survives only
    // in the backup.
    expect(await restart().readOpenOrders(scope)).toMatchObject([{ id: "new" }, ...known]);
    expect(await storage.getItem(`${key}:unreadable`)).toBe("earlier");
    expect(await storage.getItem(`${key}:unreadable:2`)).toBe(stored);
  });
});

test("an order is open for a day, also if the app isn't restarted; a picture and an advert until they were seen", async () => {
  const scope = "account:long-run";
  const { keepOpenOrder, readOpenOrders, noteServerDate, order } = startApp(SOLD_AT, [0, 0]);
  for (const service of ["telecom", "picture", "advert"] as const) {
    await keepOpenOrder(scope, { ...order(service), service });
  }
  // Moves the server's time on by 25 hours without a restart, so the held list has to be filtered
  // again on reading, not just when it is loaded from the storage.
  noteServerDate(new Date(SOLD_AT + 25 * HOUR).toUTCString());
  const lasting = [{ id: "advert" }, { id: "picture" }];
  expect(await readOpenOrders(scope)).toMatchObject(lasting);
  const restarted = startApp(SOLD_AT + 90 * 24 * HOUR, [0, 0]);
  expect(await restarted.readOpenOrders(scope)).toMatchObject(lasting);
});
