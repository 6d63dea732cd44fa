/*
 * Checks when the digital catalogue comes from memory, from storage or from the server, and what a
 * failed or outdated load leaves behind. The loader keeps its entries in the module, so memory,
 * storage and the fake request are all reset before each test.
 */
import { storage } from "../../platform/storage";
import type { ReplyEnvelope } from "../replies";
import { getDigitalCatalog, resetDigitalCatalogState } from "./digitalCatalog";

const HOUR = 3_600_000;
const KEY = "test.digital";
const catalog = { games: [{ id: "pubg" }] };

const request = jest.fn<Promise<ReplyEnvelope>, []>();
const get = (force = false) => getDigitalCatalog(request, storage, KEY, force);
const store = (cachedAt: number) => storage.setItem(KEY, JSON.stringify({ cachedAt, data: catalog }));

beforeEach(async () => {
  resetDigitalCatalogState();
  request.mockReset().mockResolvedValue({ success: true, catalog });
  await storage.removeItem(KEY);
});

test("calls made while a load runs share it, and later ones are served from memory and storage", async () => {
  // The forced call joins the load that the first one started, so one request serves both.
  expect(await Promise.all([get(), get(true)])).toEqual([catalog, catalog]);
  await get();
  // Empties the memory only, so the next call has to read the stored copy.
  resetDigitalCatalogState();
  expect(await get()).toEqual(catalog);
  expect(request).toHaveBeenCalledTimes(1);
});

// The limit itself is already too old: exactly 48 hours leads to a request.
test.each([
  ["47 hours old", -47 * HOUR, 0],
  ["two days old", -48 * HOUR, 1],
  ["from the future", HOUR, 1],
])("a stored catalogue %s", async (_case, age, requests) => {
  await store(Date.now() + age);
  await get();
  expect(request).toHaveBeenCalledTimes(requests);
});

test("unusable replies and failed requests leave the catalogue in memory", async () => {
  // With nothing in memory the error reaches the caller; once a catalogue is held, the same error
  // is swallowed.
  request.mockRejectedValueOnce(new Error("no module"));
  await expect(get()).rejects.toThrow("no module");
  await get();
  request.mockResolvedValueOnce({ success: true, catalog: { games: "none" } });
  expect(await get(true)).toEqual(catalog);
  request.mockRejectedValueOnce(new Error("no module"));
  expect(await get(true)).toEqual(catalog);
});

test("a load that ends after a sign-out returns and stores nothing", async () => {
  let answer: (reply: ReplyEnvelope) => void = () => undefined;
  request.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const loading = get(true);
  // The reset comes before the answer, so the load finds that its entry was replaced.
  resetDigitalCatalogState();
  answer({ success: true, catalog });
  expect(await loading).toBeNull();
  expect(await storage.getItem(KEY)).toBeNull();
});
