/*
 * Tests the operations ledger against a small imitation of the server. `rows` is the server's
 * list: `book` adds to it, and `answerReport` serves it in pages through the mocked report call.
 * The tests then compare what the ledger holds with that list, often while a report is held back
 * so that something else can happen in between. Ledger state and storage last for the whole file,
 * so tests take a fresh user, while `rows` and the mocks are reset before each test.
 */
import { waitFor } from "@testing-library/react";
import { yemenDay } from "../../lib/dates";
import { storage } from "../../platform/storage";
import { API } from "../api";
import { noteServerDate } from "../serverClock";
import { clearAuthSessionAsync } from "../session/secureSession";
import {
  ensureOperationsForUser,
  findOperationByReference,
  getOperationsScope,
  getOperationsSnapshotForUser,
  loadMoreOperationsForUser,
  refreshOperationsForUser,
  refreshSingleOperationForUser,
} from "./ledger";
import { notifyOperationsMutationFromResponse } from "./mutations";
import { STORED_OPERATIONS } from "./storedCopy";

// Jest lifts this call above the imports, so the ledger gets these two mocks when it loads.
jest.mock("../api", () => ({ API: { financeReport: jest.fn(), operationStatus: jest.fn() } }));

const financeReport = API.financeReport as jest.Mock;
const operationStatus = API.operationStatus as jest.Mock;

interface Row {
  uid: string;
  ref: string;
  ts: string;
  status: string;
  [field: string]: unknown;
}

/** The server's list of the signed-in account, newest first. */
let rows: Row[] = [];
/**
 * Neither counter is reset between tests. Ids therefore stay unique in the file, and a new user
 * never meets a list that the ledger holds from an earlier test.
 */
let booked = 0;
let users = 0;

const newUser = () => ({ unique_id: `ledger-${(users += 1)}` });

/**
 * Times start a day ago and move on by one second per booking, and rows are put in front, so the
 * list stays sorted with the newest first. `fields` can override any value, including the
 * reference.
 */
function book(count: number, fields: Partial<Row> = {}) {
  for (let i = 0; i < count; i += 1) {
    booked += 1;
    const ts = new Date(Date.now() - 86_400_000 + booked * 1000).toISOString();
    rows.unshift({
      uid: `op-${booked}`,
      ref: `R${booked}`,
      ts,
      status: "success",
      category: "smm",
      ...fields,
    });
  }
}

/**
 * The search matches parts of a reference, so "12" also finds "123". `count` covers all matches,
 * not just the page. Rows are copied, so changing one later doesn't reach into the ledger.
 */
function answerReport(query: { limit: number; offset: number; search?: string; status?: string }) {
  const { search = "", status } = query;
  const found = rows.filter((row) => row.ref.includes(search) && (!status || row.status === status));
  const items = found.slice(query.offset, query.offset + query.limit).map((row) => ({ ...row }));
  return { success: true, items, summary: { count: found.length } };
}

/** The next report is read from the list when it is requested (`asked`), but arrives only after `release`. */
function holdNextReport() {
  // Replaced by the real function once the report is requested. That is why the caller gets a
  // wrapper that looks it up late, and must await `asked` before it calls `release`.
  let release = () => {};
  const asked = new Promise<void>((tellAsked) => {
    financeReport.mockImplementationOnce((query) => {
      const reply = answerReport(query);
      tellAsked();
      return new Promise((resolve) => (release = () => resolve(reply)));
    });
  });
  return { asked, release: () => release() };
}

/** Waits long enough for anything that must not happen. */
const settled = () => new Promise((resolve) => setTimeout(resolve, 30));
const heldIds = (user: object) => getOperationsSnapshotForUser(user).items.map((item) => item.uid);
const serverIds = () => rows.map((row) => row.uid);
/**
 * The held ids must be an unbroken start of the server's list. A missing, doubled or misplaced
 * operation shifts the ids and fails the comparison.
 */
function expectNoHole(user: object, atLeast: number) {
  const held = heldIds(user);
  expect(held.length).toBeGreaterThanOrEqual(atLeast);
  expect(held).toEqual(serverIds().slice(0, held.length));
}
const storageKey = (version: number, user: { unique_id: string }) =>
  `@sarvo_operations_cache_v${version}:account:${user.unique_id}`;

/** Sends the app to the background and returns the copy that it stores. */
async function storedCopy(user: { unique_id: string }) {
  // The mock only has to last while the event is handled. The second event brings the app back to
  // the foreground, so the test goes on as before.
  const visibility = jest.spyOn(document, "visibilityState", "get").mockReturnValue("hidden");
  document.dispatchEvent(new Event("visibilitychange"));
  visibility.mockRestore();
  document.dispatchEvent(new Event("visibilitychange"));
  await settled();
  return JSON.parse((await storage.getItem(storageKey(6, user))) ?? "null");
}

beforeEach(() => {
  rows = [];
  // The reset also discards one-time replies that an earlier test queued but didn't use up.
  financeReport.mockReset().mockImplementation(async (query) => answerReport(query));
  operationStatus.mockReset();
});

describe("paging", () => {
  // A page has 20 operations, so 40 are held before the new ones arrive. The numbers cover no new
  // ones, a part of a page, and gaps of two and eight pages.
  it.each([0, 1, 30, 150])("loads all operations without a gap after %i new ones", async (added) => {
    const user = newUser();
    book(70);
    await ensureOperationsForUser(user);
    await loadMoreOperationsForUser(user);
    book(added);
    await refreshOperationsForUser(user);
    expectNoHole(user, 40 + added);

    while (getOperationsSnapshotForUser(user).hasMore) await loadMoreOperationsForUser(user);
    expect(heldIds(user)).toEqual(serverIds());
  });

  it("loads 100 operations at once for a search", async () => {
    const user = newUser();
    book(130);
    await ensureOperationsForUser(user);
    await loadMoreOperationsForUser(user, true);
    // The first page of 20 and the 100 for the search make 120; ten older ones remain on the
    // server.
    expect(heldIds(user)).toEqual(serverIds().slice(0, 120));
  });

  it("knows that there are older operations if the server groups the digits of their count", async () => {
    const user = newUser();
    // Nothing is held and the count is 1234, so there must be more. A count that isn't understood
    // because of its comma would hide the older operations.
    financeReport.mockResolvedValue({ success: true, items: [], summary: { count: "1,234" } });
    expect(await refreshOperationsForUser(user)).toMatchObject({ totalCount: 1234, hasMore: true });
  });

  // New rows shift the offsets. With 20 held and 30 added, a page from offset 20 would bring ten
  // new and ten held operations, and the newest 20 would be missing. So the new ones have to come
  // first, then 20 older ones.
  it.each([30, 60])("loads %i new operations before it loads older ones", async (added) => {
    const user = newUser();
    book(50);
    await ensureOperationsForUser(user);
    book(added);
    await loadMoreOperationsForUser(user);
    expectNoHole(user, 40 + added);
  });

  it("replaces the list if a page between the new and the held operations can't be loaded", async () => {
    const user = newUser();
    book(30);
    await ensureOperationsForUser(user);
    book(50);
    // The first page brings 20 of the 50 new operations, and the next one fails. The 20 held
    // before can't be joined to them, as 30 are missing in between, so only the new page stays and
    // `hasMore` leads to the rest.
    financeReport
      .mockImplementationOnce(async (query) => answerReport(query))
      .mockResolvedValueOnce({ success: false, network_error: true });
    await refreshOperationsForUser(user);
    expect(heldIds(user)).toEqual(serverIds().slice(0, 20));
    expect(getOperationsSnapshotForUser(user).hasMore).toBe(true);
  });

  it("a refused refresh keeps the list and throws the server's reason", async () => {
    const user = newUser();
    book(3);
    await ensureOperationsForUser(user);
    const held = heldIds(user);
    financeReport.mockResolvedValueOnce({ success: false, error: "الخدمة متوقفة" });
    await expect(refreshOperationsForUser(user)).rejects.toThrow("الخدمة متوقفة");
    expect(heldIds(user)).toEqual(held);
    // A screen that looks for an operation can see that the latest ones may be missing.
    expect(getOperationsSnapshotForUser(user).initialized).toBe(false);
  });
});

it("asks for operations up to the server's date if the phone's date is behind, from the first reply on", async () => {
  const daysBehind = (days: number) => noteServerDate(new Date(Date.now() + days * 86_400_000).toUTCString());
  book(1);
  financeReport.mockImplementation(async (query) => {
    daysBehind(2);
    // Answers with rows only if the requested end is later than the phone's own day. The first
    // reply is empty but brings the server's date, so the ledger has to ask again with it.
    return query.to > yemenDay(new Date()) ? answerReport(query) : { success: true, items: [] };
  });
  const user = newUser();
  await ensureOperationsForUser(user);
  expect(heldIds(user)).toEqual(serverIds());
  // The server's time is shared by the whole file, so the difference is taken back for the tests
  // that follow.
  daysBehind(0);
});

describe("overlapping work", () => {
  it.each(["a next page", "a re-read"])("keeps an operation paid while %s was under way", async (task) => {
    const user = newUser();
    book(30);
    const { items } = await ensureOperationsForUser(user);
    const report = holdNextReport();
    const running =
      task === "a re-read" ? refreshSingleOperationForUser(user, items[3]!) : loadMoreOperationsForUser(user);
    await report.asked;
    // Booked after the held report was read, so that report doesn't contain it. The refresh adds
    // it, and then the older report arrives last. It must neither remove the new operation nor add
    // those twice that moved to another page.
    book(1);
    await refreshOperationsForUser(user);
    report.release();
    await running;
    expect(heldIds(user)[0]).toBe(serverIds()[0]);
    expect(new Set(heldIds(user)).size).toBe(heldIds(user).length);
  });

  it("refreshes again if money moved during a refresh", async () => {
    const user = newUser();
    book(5);
    await ensureOperationsForUser(user);
    const report = holdNextReport();
    const running = refreshOperationsForUser(user);
    await report.asked;
    book(1);
    // The running refresh read the list before this booking, so its reply can't show the payment.
    // The notice has to cause another refresh, which may end after `running`; hence the `waitFor`.
    notifyOperationsMutationFromResponse("/api/telecom/recharge", { success: true });
    report.release();
    await running;
    await waitFor(() => expect(heldIds(user)).toEqual(serverIds()));
  });
});

it("keeps asking for an operation whose reply was lost until the list has it", async () => {
  const user = newUser();
  book(2);
  await ensureOperationsForUser(user);
  book(1);
  financeReport.mockResolvedValue({ success: false, network_error: true });
  notifyOperationsMutationFromResponse("/api/telecom/recharge", { success: false, network_error: true });
  // The held list would lack the operation that may have been paid, so a failure is thrown instead
  // of passing the list off as complete.
  await expect(ensureOperationsForUser(user)).rejects.toThrow();

  financeReport.mockImplementation(async (query) => answerReport(query));
  await ensureOperationsForUser(user);
  expect(heldIds(user)).toEqual(serverIds());
});

it("a later refresh finds an order that the server carried out long after its reply was lost", async () => {
  const user = newUser();
  await ensureOperationsForUser(user);
  book(1);
  // No notice was given of this booking, so the ledger has no reason to ask again so soon and
  // stays empty. A minute later the same call does refresh, in the background.
  await ensureOperationsForUser(user);
  await settled();
  expect(heldIds(user)).toEqual([]);

  jest.spyOn(Date, "now").mockReturnValue(Date.now() + 60_000);
  await ensureOperationsForUser(user);
  await waitFor(() => expect(heldIds(user)).toEqual(serverIds()));
  jest.restoreAllMocks();
});

// With 30 newer operations the pending one is no longer on the first page of 20, so refreshing
// that page can't show its end. It has to be looked up separately. `open` is the row in the
// server's list itself, so changing its status changes later replies.
it.each([30, 130])("shows how a pending operation ended, also after %i newer ones", async (newer) => {
  const user = newUser();
  book(1, { status: "pending" });
  const [open] = rows;
  book(newer);
  await ensureOperationsForUser(user);
  while (getOperationsSnapshotForUser(user).hasMore) await loadMoreOperationsForUser(user);
  open!.status = "refunded";
  await refreshOperationsForUser(user);
  await waitFor(() =>
    expect(getOperationsSnapshotForUser(user).items.at(-1)).toMatchObject({
      uid: open!.uid,
      status: "refunded",
    }),
  );
  expect(heldIds(user)).toEqual(serverIds());
});

it("looks up an operation once a minute if the server has another word for pending", async () => {
  const user = newUser();
  book(7, { status: "queued" });
  book(110);
  await ensureOperationsForUser(user);
  while (getOperationsSnapshotForUser(user).hasMore) await loadMoreOperationsForUser(user, true);
  await settled();

  async function lookedUp(): Promise<string[]> {
    financeReport.mockClear();
    await refreshOperationsForUser(user);
    await settled();
    // Lookups of single operations carry a `search`, while the refresh of the list doesn't and is
    // dropped here.
    return financeReport.mock.calls.flatMap(([{ search }]) => search ?? []);
  }
  const references = rows.slice(-7).map(({ ref }) => ref);
  // One refresh looks up at most five, so the seven take two: five, then two. The third finds none
  // due, and its only report is that of the list. A minute later the first five are due again.
  expect([...(await lookedUp()), ...(await lookedUp())]).toEqual(references);
  expect(await lookedUp()).toEqual([]);
  expect(financeReport).toHaveBeenCalledTimes(1);

  jest.spyOn(Date, "now").mockReturnValue(Date.now() + 60_000);
  expect(await lookedUp()).toEqual(references.slice(0, 5));
  jest.restoreAllMocks();
});

it("finds one operation by its reference, however many came after it", async () => {
  const user = newUser();
  const scope = getOperationsScope(user);
  book(1, { ref: "12" });
  book(1, { ref: "123" });
  book(30);
  await ensureOperationsForUser(user);
  // The server's search returns both "123" and "12", the former first, so the reference has to be
  // compared in full, without the "#".
  expect(await findOperationByReference(scope, "#12")).toMatchObject({ ref: "12" });
  // The operation found is older than the held page. Adding it to the list would leave a hole
  // between them.
  expect(heldIds(user)).toEqual(serverIds().slice(0, 20));
  expect(await findOperationByReference(scope, "1")).toBeNull();

  financeReport.mockResolvedValue({ success: false, network_error: true });
  // Null means that the server has no such operation. A failed search can't say that, so it has to
  // throw.
  await expect(findOperationByReference(scope, "12")).rejects.toThrow();
});

// 0.16 and 2315.24 make up the price of 2315.4, but such sums needn't be exact in floating point,
// so a strict comparison could miss the refund. The 100 alone leaves the order successful. All
// rows share one reference, and the result must be the payment, not one of its refunds.
it.each([
  ["the whole price", [{ amount_yer: 0.16 }, { amount_yer: 2315.24, status: "refund" }], "refunded"],
  ["a part", [{ amount_yer: 100 }], "success"],
])(
  "an operation is refunded once refunds under its reference have brought back %s",
  async (_, refunds, status) => {
    const user = newUser();
    book(1, { ref: "12", amount_yer: 2315.4 });
    for (const refund of refunds) book(1, { ref: "12", kind: "refund", ...refund });
    await ensureOperationsForUser(user);
    expect(await findOperationByReference(getOperationsScope(user), "12")).toMatchObject({
      kind: "debit",
      status,
    });
  },
);

describe("another sign-in", () => {
  it("never lists or stores what arrives for the next account", async () => {
    const first = newUser();
    book(5);
    await ensureOperationsForUser(first);
    const own = heldIds(first);

    const report = holdNextReport();
    const running = refreshOperationsForUser(first);
    await report.asked;
    await clearAuthSessionAsync();
    // From here on the server answers for the next account. The first account's refresh is still
    // waiting, and the payment notice below must not make it read these rows into the first
    // account's list.
    rows = [];
    book(5);
    notifyOperationsMutationFromResponse("/api/telecom/recharge", { success: true });
    report.release();
    await running;
    await loadMoreOperationsForUser(newUser());
    await settled();

    expect(heldIds(first)).toEqual(own);
    // The copy is checked as well, since a foreign operation in it would appear after the next
    // start.
    expect((await storedCopy(first)).items.map((item: Row) => item.uid)).toEqual(own);
  });

  it("finds an operation that was booked while its agent signed out", async () => {
    const user = newUser();
    book(2);
    await ensureOperationsForUser(user);
    await clearAuthSessionAsync();
    book(1);
    // Nobody is signed in when this notice arrives. When the agent returns, the held list must
    // still not count as current, or the third operation would be missing.
    notifyOperationsMutationFromResponse("/api/telecom/recharge", { success: true });
    await ensureOperationsForUser(user);
    expect(heldIds(user)).toEqual(serverIds());
  });

  it("does not refresh the previous account on a payment of the next one", async () => {
    await ensureOperationsForUser(newUser());
    await clearAuthSessionAsync();
    financeReport.mockClear();
    notifyOperationsMutationFromResponse("/api/telecom/recharge", { success: true });
    // Gives a wrongly started refresh time to make its call before the check.
    await settled();
    expect(financeReport).not.toHaveBeenCalled();
  });
});

describe("re-reading one operation", () => {
  async function pendingOrder(phone: string) {
    const user = newUser();
    book(1, { status: "pending", category: "telecom", target: phone });
    const { items } = await ensureOperationsForUser(user);
    return { user, order: items[0]! };
  }

  // The `status` in these replies belongs to the failed request, not to the order. Taking it over
  // would show a paid order as failed, so both the list and its stored copy must stay as they
  // were.
  it.each([
    ["no connection", { success: false, network_error: true, error: "لا يوجد اتصال" }],
    ["a server error", { success: false, status: "failed", httpStatus: 500, error: "عطل في الخدمة" }],
    ["a refused request", { success: false, status: "failed", httpStatus: 403, error: "الجلسة غير موثوقة" }],
    ["a refusal in the server's own word", { success: false, status: "error", error: "مرفوض" }],
  ])("changes nothing after %s", async (_, reply) => {
    const { user, order } = await pendingOrder("771234567");
    const before = await storedCopy(user);
    operationStatus.mockResolvedValue(reply);
    await expect(refreshSingleOperationForUser(user, order)).rejects.toThrow(reply.error);
    expect(getOperationsSnapshotForUser(user).items).toEqual([order]);
    expect(await storedCopy(user)).toEqual(before);
  });

  it("does not call an order failed while the northern provider has not answered", async () => {
    const { user, order } = await pendingOrder("781234567");
    const answers: Record<string, object> = { south: { success: true, status: "failed" } };
    // `answers` is read at the time of each call, so the test changes a provider's reply by
    // assigning to it. A route without an entry behaves like a lost connection.
    operationStatus.mockImplementation(async ({ route }) => answers[route] ?? { network_error: true });
    await expect(refreshSingleOperationForUser(user, order)).rejects.toThrow();
    // The south's "failed" isn't enough for this number, as the north may have carried the order
    // out. Until it answers, the route stays unknown too.
    expect(getOperationsSnapshotForUser(user).items[0]).toMatchObject({
      status: "pending",
      routeKnown: false,
    });

    answers.north = { success: true, status: "pending" };
    expect(await refreshSingleOperationForUser(user, order)).toMatchObject({
      status: "pending",
      route: "north",
    });

    answers.north = { success: true, status: "completed", checkedAt: 5, statusText: "تم" };
    const checked = { status: "success", route: "north", checkedAt: 5, statusText: "تم" };
    expect(await refreshSingleOperationForUser(user, order)).toMatchObject(checked);
    // The report still says "pending" for a while.
    await refreshOperationsForUser(user);
    // The direct check is newer knowledge than the report's "pending", so it must win.
    expect(getOperationsSnapshotForUser(user).items[0]).toMatchObject(checked);
    // Unlike "pending", a refund is a later state and replaces the success. The report doesn't
    // name a route, so the one found before is kept.
    rows[0]!.status = "refunded";
    await refreshOperationsForUser(user);
    expect(getOperationsSnapshotForUser(user).items[0]).toMatchObject({ status: "refunded", route: "north" });
  });

  it("asks only the south for a number without a northern provider", async () => {
    const { user, order } = await pendingOrder("731234567");
    // This refusal has neither an `error` nor an `httpStatus`, unlike those in the first test, and
    // is taken as the order's outcome. With no northern provider to wait for, one question settles
    // it.
    operationStatus.mockResolvedValue({ success: false, status: "failed" });
    const checked = await refreshSingleOperationForUser(user, order);
    expect(checked).toMatchObject({ status: "failed", route: "south" });
    expect(operationStatus).toHaveBeenCalledTimes(1);
  });
});

describe("the stored copy", () => {
  const items = [{ uid: "a", ts: "2025-05-01 10:00:00" }];

  it.each([5, 6])(
    "is shown at once, and refreshed in the background once per run (format %i)",
    async (version) => {
      const user = newUser();
      await storage.setItem(storageKey(version, user), JSON.stringify({ version, initialized: true, items }));
      // Paid just before the app was closed.
      book(1);
      // While the report is held back, whatever the ledger shows can only come from the storage.
      const report = holdNextReport();
      const running = ensureOperationsForUser(user);
      await report.asked;
      expect(heldIds(user)).toEqual(["a"]);
      report.release();
      await running;
      await ensureOperationsForUser(user);
      // The row from the server goes in front of the stored one. The second call above uses the
      // refreshed list, so a single report was requested in this run.
      expect(heldIds(user)).toEqual([...serverIds(), "a"]);
      expect(financeReport).toHaveBeenCalledTimes(1);
      expect((await storedCopy(user)).items).toHaveLength(2);
      // Once the copy is stored in format 6, the one in format 5 must be gone. The user who
      // started with format 6 never had one.
      expect(await storage.getItem(storageKey(5, user))).toBeNull();
    },
  );

  it("is written once for many orders, and holds no more than the server's rows", async () => {
    const user = newUser();
    await ensureOperationsForUser(user);
    const write = jest.spyOn(storage, "setItem");
    for (let order = 0; order < 5; order += 1) {
      book(1);
      await refreshOperationsForUser(user);
    }
    await settled();
    // Five refreshes changed the list, but the write waits until the app goes to the background.
    expect(write).not.toHaveBeenCalled();
    const copy = await storedCopy(user);
    expect(write).toHaveBeenCalledTimes(1);
    expect(copy.items).toEqual(rows.map((row) => expect.objectContaining(row)));
    const [held] = getOperationsSnapshotForUser(user).items;
    // In memory an operation also has values worked out from its row. The copy leaves these out,
    // so it is less than half as long, while each field of the row is still there.
    expect(JSON.stringify(copy.items[0]).length).toBeLessThan(JSON.stringify(held).length / 2);
    write.mockRestore();
  });

  it("holds the newest operations and says that there are more", async () => {
    const user = newUser();
    const many = Array.from({ length: STORED_OPERATIONS + 5 }, (_, i) => ({
      uid: `m${i}`,
      timestamp: 9e11 - i,
    }));
    await storage.setItem(
      storageKey(6, user),
      JSON.stringify({ version: 6, initialized: true, totalCount: many.length, items: many }),
    );
    await ensureOperationsForUser(user);
    // `ref` must be a string, as the imitation searches in it. The server now lists the same
    // operations, so the refresh confirms the stored ones.
    rows = many.map((row) => ({ ...row, ref: "", ts: "", status: "success" }));
    await refreshOperationsForUser(user);
    expect(getOperationsSnapshotForUser(user)).toMatchObject({ hasMore: false, totalCount: many.length });
    // All operations are held in memory, but the copy leaves out the last five. It has to say that
    // there are more, or they could not be loaded after a restart.
    expect(await storedCopy(user)).toMatchObject({ hasMore: true, totalCount: many.length });
    expect((await storedCopy(user)).items).toHaveLength(STORED_OPERATIONS);
  });

  it("is not made for a user without an identity", async () => {
    book(1);
    await ensureOperationsForUser({ name: "بلا رقم" });
    const keys = await storage.getAllKeys();
    expect(keys.filter((name) => name.includes("unbound"))).toEqual([]);
  });
});
