/*
 * Tests the stores behind the two lists, the catalogue and the placed orders, without rendering a
 * screen. Each test signs in to the sandbox, opens a store, and reads its snapshots while replies
 * of the API are replaced, delayed or passed through. The catalogue tests depend on the copy kept
 * in storage between two openings; the order tests queue the server's pages in advance.
 */
import { waitFor } from "@testing-library/react";
import { storage } from "../../../platform/storage";
import type { UserInfo } from "../../../services/account/userInfo";
import { API } from "../../../services/api";
import { getOperationsMutationVersion } from "../../../services/operations/mutations";
import { signInToSandbox } from "../../../services/testing/sandbox";
import { getSmmCatalogCacheKey } from "./catalogCache";
import { createSmmCatalog } from "./useSmmCatalog";
import { createSmmOrdersFeed } from "./useSmmOrdersFeed";

let account: UserInfo;
/**
 * Holds the function that closes the store opened last; it does nothing until a test has opened
 * one.
 */
let close = () => {};

beforeEach(async () => {
  // A copy, so that a test can't change the sandbox's own record of the account.
  account = { ...(await signInToSandbox()) };
});

afterEach(() => {
  close();
  jest.restoreAllMocks();
});

describe("the catalogue", () => {
  const openCatalog = async () => {
    const catalog = createSmmCatalog(getSmmCatalogCacheKey(account));
    close = catalog.open();
    // Opening returns before anything has loaded, so the tests wait until loading has ended,
    // whether by a copy or by a reply.
    await waitFor(() => expect(catalog.snapshot().loading).toBe(false));
    return catalog;
  };

  test("opens from a fresh copy without the server, and keeps what it shows when the server fails", async () => {
    const ask = jest.spyOn(API, "getSmmCatalog");
    await openCatalog();
    // The copy may be written after the list is shown. Opening again before it is stored would ask
    // the server a second time.
    await waitFor(async () => expect(await storage.getItem(getSmmCatalogCacheKey(account))).toBeTruthy());
    const catalog = await openCatalog();
    expect(ask).toHaveBeenCalledTimes(1);

    const [, second] = catalog.snapshot().categories;
    // The second platform is chosen because the first could also be the default, which would hide
    // a lost selection.
    catalog.setCategoryId(second!.id);
    // Fails one request only. The quiet refresh after it reaches the sandbox again and clears the
    // outdated mark.
    ask.mockResolvedValueOnce({ success: false, error: "تعذر الاتصال" });
    await catalog.refreshCatalog({ quiet: true });
    expect(catalog.snapshot()).toMatchObject({ error: "", isOutdated: true, categoryId: second!.id });
    await catalog.refreshCatalog({ quiet: true });
    expect(catalog.snapshot()).toMatchObject({ isOutdated: false, categoryId: second!.id });
  });

  test("shows an older copy until the server's list has come, also when the screen was left meanwhile", async () => {
    await openCatalog();
    await waitFor(async () => expect(await storage.getItem(getSmmCatalogCacheKey(account))).toBeTruthy());
    // Moves the clock on by 3,600,000 ms, which is one hour. Copies stay fresh for 30 minutes, so
    // the stored one is now too old to be used alone.
    jest.spyOn(Date, "now").mockReturnValue(Date.now() + 3_600_000);
    // Fetched before the spy is set up, so that this call isn't counted below.
    const answer = await API.getSmmCatalog();
    let arrive = () => {};
    const slow = new Promise<typeof answer>((resolve) => (arrive = () => resolve(answer)));
    const ask = jest.spyOn(API, "getSmmCatalog").mockReturnValue(slow);

    const left = createSmmCatalog(getSmmCatalogCacheKey(account));
    const leave = left.open();
    await waitFor(() => expect(left.snapshot().categories.length).toBeGreaterThan(0));
    await waitFor(() => expect(ask).toHaveBeenCalledTimes(1));
    expect(left.snapshot().loading).toBe(true);
    leave();
    // Not awaited yet: loading ends only when the held-back answer arrives, which the next line
    // brings about.
    const opened = openCatalog();
    arrive();
    await opened;
    await openCatalog();
    // One call in total: the request begun by the screen that was left also served the two
    // openings after it.
    expect(ask).toHaveBeenCalledTimes(1);
  });

  test("shows why it is empty, and is stored per region", async () => {
    jest.spyOn(API, "getSmmCatalog").mockResolvedValueOnce({ success: false, error: "الخدمة متوقفة الآن." });
    expect((await openCatalog()).snapshot()).toMatchObject({ categories: [], error: "الخدمة متوقفة الآن." });
    expect(getSmmCatalogCacheKey({ ...account, region: "south" })).not.toBe(getSmmCatalogCacheKey(account));
  });
});

describe("the orders", () => {
  const order = (id: number, fields: object = {}) => ({ id, status: "pending", ...fields });
  // Orders with descending ids, both ends included: page(40, 21) gives the 20 orders from 40 down
  // to 21.
  const page = (first: number, last: number) =>
    Array.from({ length: first - last + 1 }, (_, index) => order(first - index));

  async function openFeed(...pages: object[]) {
    const ask = jest.spyOn(API, "getSmmOrders");
    // Replies are used up in the order given, the first one by opening the feed. A reply can
    // replace the default success with its own `success: false`.
    for (const reply of pages) ask.mockResolvedValueOnce({ success: true, ...reply });
    const feed = createSmmOrdersFeed();
    close = feed.open();
    await waitFor(() => expect(feed.snapshot().initialLoading).toBe(false));
    return { ...feed, ask, ids: () => feed.snapshot().items.map(({ id }) => id) };
  }

  test("a failed list keeps its error until another load has succeeded", async () => {
    const feed = await openFeed({ success: false, error: "تعذر الاتصال" }, { orders: [] });
    const again = feed.refresh({ quiet: true });
    // Checked before the refresh has ended: starting another load must not clear the error.
    expect(feed.snapshot()).toMatchObject({ items: [], error: "تعذر الاتصال" });
    await again;
    expect(feed.snapshot()).toMatchObject({ items: [], error: "" });
  });

  test("the balance is refreshed if a refresh of the list shows a refund", async () => {
    const refunded = { orders: [order(1, { refundedAmountYER: 50 })] };
    const feed = await openFeed({ orders: [order(1)] }, refunded, refunded);
    const version = getOperationsMutationVersion();
    await feed.refresh();
    await feed.refresh();
    // The first refresh brings a refund of 50 where there was none, and the second repeats the
    // same 50. Only the first counts, so the version rises by one.
    expect(getOperationsMutationVersion()).toBe(version + 1);
  });

  test("an order placed meanwhile moves the older ones by one place", async () => {
    const feed = await openFeed({ orders: page(40, 21), hasMore: true }, { orders: page(20, 1) });
    feed.upsert(order(41));
    feed.upsert(order(30, { status: "completed" }));
    await Promise.all([feed.loadMore(), feed.loadMore()]);
    // The 20 loaded orders and the new order 41 make 21, so the next page starts at offset 21;
    // offset 20 would bring order 21 again. Order 30 was listed already and adds nothing, and the
    // two simultaneous calls share one request.
    expect(feed.ask.mock.calls.slice(1)).toEqual([[{ limit: 20, offset: 21 }]]);
    expect(feed.ids()).toEqual(page(41, 1).map(({ id }) => id));
    // The list begins at 41, so index 11 is order 30, which keeps its updated status.
    expect(feed.snapshot().items[11]).toMatchObject({ id: 30, status: "completed" });
  });

  test("an order that is carried out after all isn't listed as failed, unless its first reply was repeated", async () => {
    const failed = order(1, { status: "failed" });
    const active = order(1, { status: "processing" });
    const feed = await openFeed({ orders: [failed] });
    // A copy that may be old doesn't replace the failed one, and `upsert` returns the copy that
    // stays listed.
    expect(feed.upsert(active, { mayBeOld: true })).toMatchObject(failed);
    expect(feed.snapshot().items).toMatchObject([failed]);
    feed.upsert(active);
    expect(feed.snapshot().items).toMatchObject([active]);
  });

  test("a refresh replaces a page that is still loading, and keeps an order that was placed meanwhile", async () => {
    const feed = await openFeed(
      { orders: page(40, 21), hasMore: true },
      { orders: page(40, 39) },
      { orders: page(20, 1) },
    );
    const older = feed.loadMore();
    const refresh = feed.refresh();
    feed.upsert(order(41));
    await Promise.all([older, refresh]);
    // Nothing from the older page, 20 to 1, may appear, while order 41 stays although neither
    // reply contains it.
    expect(feed.ids()).toEqual([41, 40, 39]);
  });
});
