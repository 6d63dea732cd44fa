/*
 * Checks the catalogue store without rendering a component: the API call is mocked and counted,
 * while the cached copy goes through the storage module. That copy is removed before each test,
 * since a fresh one left behind would keep the server from being asked.
 */
import { waitFor } from "@testing-library/react";
import { storage } from "../../../../platform/storage";
import { API } from "../../../../services/api";
import { createVideoCatalog } from "./useAiVideoCatalog";

const KEY = "@sarvo_ai_video_catalog_cache_v2";
const DAY_MS = 86_400_000;
const reply = (title: string) => ({ success: true, catalog: { templates: [{ title }] } });

let ask: jest.SpyInstance;
beforeEach(async () => {
  await storage.removeItem(KEY);
  ask = jest.spyOn(API, "getAiVideoCatalog").mockResolvedValue(reply("من الخادم"));
});
afterEach(() => jest.restoreAllMocks());

/**
 * Each call makes a new store and closes it again, so only the stored copy can link two calls.
 */
async function load() {
  const store = createVideoCatalog();
  const close = store.open();
  await waitFor(() => expect(store.snapshot().loading).toBe(false));
  close();
  return store;
}

test("the catalogue is loaded once a day", async () => {
  const now = Date.now();
  await load();
  expect((await load()).snapshot().catalog.templates).toEqual([{ title: "من الخادم" }]);
  expect(ask).toHaveBeenCalledTimes(1);
  // A minute past the lifetime, because the copy was stored slightly after now was read.
  jest.spyOn(Date, "now").mockReturnValue(now + DAY_MS + 60_000);
  await load();
  expect(ask).toHaveBeenCalledTimes(2);
});

test("without the server, the tools are still shown, and a retry loads again", async () => {
  // Refuses once; the retry then gets the ordinary reply set in beforeEach.
  ask.mockResolvedValueOnce({ success: false, error: "الخدمة متوقفة الآن." });
  const store = await load();
  expect(store.snapshot()).toMatchObject({ error: "الخدمة متوقفة الآن.", catalog: { templates: [] } });
  expect(store.snapshot().catalog.text2videoModels).toHaveLength(1);
  await store.reloadCatalog();
  expect(store.snapshot()).toMatchObject({ error: "", catalog: { templates: [{ title: "من الخادم" }] } });
});
