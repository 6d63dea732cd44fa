/*
 * Checks when getTelecomCatalog answers from memory, from storage or from the server. A mocked
 * request supplies the server's reply, and the clock is passed in as `now`, so a day goes by
 * without waiting. Calling resetTelecomCatalogState within a test plays a restart of the app: the
 * copy in memory is lost and the stored one stays.
 */
import { storage } from "../../platform/storage";
import type { ReplyEnvelope, RequestOperation } from "../replies";
import { CONFIG } from "../requests/config";
import { getTelecomCatalog, resetTelecomCatalogState } from "./telecomCatalog";

const HOUR = 3_600_000;
const NOON = Date.UTC(2026, 0, 10, 12);
const cacheKey = "test.catalog";
const catalog = { schemaVersion: 2, categories: { ym: [] }, packages: { ym: { 1: [{ offerId: "A" }] } } };

const answering = (reply: ReplyEnvelope) =>
  jest.fn<Promise<ReplyEnvelope>, Parameters<RequestOperation>>(async () => reply);

describe("the packages catalogue", () => {
  // Both copies must go, because the reset alone leaves the stored catalogue to answer the next
  // test.
  beforeEach(async () => {
    resetTelecomCatalogState();
    await storage.removeItem(cacheKey);
  });

  test("is loaded once a day, even if the app restarts", async () => {
    const request = answering(catalog);
    const getAt = (now: number, force = false) =>
      getTelecomCatalog({ request, storage, cacheKey, now, force });

    await getAt(NOON);
    await getAt(NOON + HOUR);
    resetTelecomCatalogState();
    expect(await getAt(NOON + 23 * HOUR)).toEqual(catalog);
    expect(request).toHaveBeenCalledTimes(1);
    expect(request).toHaveBeenCalledWith("/api/packages/catalog", {}, "GET");

    // At exactly 24 hours the copy has expired, which makes the second request. An hour later the
    // new copy is still fresh, so only `force` explains the third.
    await getAt(NOON + 24 * HOUR);
    await getAt(NOON + 25 * HOUR, true);
    expect(request).toHaveBeenCalledTimes(3);
  });

  test("isn't used for an account of the other region, or with a date in the future", async () => {
    const request = answering(catalog);
    const getAs = async (region: string, now = NOON) => {
      await storage.setItem(CONFIG.USER_INFO_KEY, JSON.stringify({ region }));
      await getTelecomCatalog({ request, storage, cacheKey, now });
    };
    await getAs("south");
    await getAs("north");
    resetTelecomCatalogState();
    await getAs("north");
    expect(request).toHaveBeenCalledTimes(2);
    // Storage holds one catalogue, now the north's, so going back to south makes the third
    // request. The fourth comes from the clock: at 11:00 a copy dated 12:00 lies in the future and
    // isn't fresh.
    await getAs("south");
    await getAs("south", NOON - HOUR);
    expect(request).toHaveBeenCalledTimes(4);
    await storage.removeItem(CONFIG.USER_INFO_KEY);
  });

  test("is asked for again if it had no packages, also after a restart", async () => {
    const options = { storage, cacheKey, now: NOON };
    const empty = { ...catalog, packages: { ym: { 1: [] }, way: [] } };
    // This copy is only an hour old, so its age doesn't rule it out. Its lists are all empty, at
    // both depths that the search for packages has to reach.
    await storage.setItem(cacheKey, JSON.stringify({ region: "south", cachedAt: NOON - HOUR, data: empty }));
    expect(await getTelecomCatalog({ ...options, request: answering(empty) })).toEqual(empty);
    resetTelecomCatalogState();
    expect(await getTelecomCatalog({ ...options, request: answering(catalog) })).toEqual(catalog);
  });

  test("stays in memory if a request fails, whose reply is returned", async () => {
    const options = { storage, cacheKey, now: NOON };
    await getTelecomCatalog({ ...options, request: answering(catalog) });
    const refusal = { success: false, error: "لا يوجد اتصال", packages: {} };

    // `toBe` demands the very reply object of the failed request. The next call isn't forced, so
    // the catalogue in memory answers and its refusal is never fetched.
    expect(await getTelecomCatalog({ ...options, request: answering(refusal), force: true })).toBe(refusal);
    expect(await getTelecomCatalog({ ...options, request: answering(refusal) })).toEqual(catalog);
  });
});
