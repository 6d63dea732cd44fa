/*
 * Tests how the catalogue is cleaned up, loaded page by page, cached and resumed. A fake server
 * hands out prepared replies in order, and `now` is passed in where age matters, so 48 hours go by
 * without waiting. The loader keeps its entries in module memory between tests, which is why each
 * loading test takes a new scope. Recorded requests then show whether a load used the cache,
 * resumed or started over.
 */
import { buildSettings } from "../../../../platform/buildSettings";
import { storage } from "../../../../platform/storage";
import type { ReplyEnvelope } from "../../../../services/replies";
import { normalizeOzmoCatalog } from "./catalog";
import { loadOzmoCatalog, OZMO_CATALOG_TTL_MS, ozmoCatalogCacheKey } from "./loadOzmoCatalog";

const category = { id: "cards", name: "بطاقات" };
/**
 * Ids may be numbers here; the catalogue turns them into text, so product 2 is later expected as
 * "2".
 */
const product = (id: unknown, change: object = {}) => ({ id, name: `منتج ${id}`, category, ...change });
const products = (count: number) => Array.from({ length: count }, (_, index) => product(index));
const field = (key: string, change: object = {}) => ({ key, label_ar: key, ...change });

let scopes = 0;
/**
 * A reused scope would find the catalogue an earlier test left in memory or in storage.
 */
const newScope = () => `account:${(scopes += 1)}:south`;

/**
 * The open index lets a test override any other part of a reply, such as `enabled` or
 * `categories`.
 */
interface Page {
  items?: unknown;
  nextCursor?: unknown;
  [field: string]: unknown;
}

/**
 * Each call uses up one page. After the last one the reply is a network error, so a request too
 * many makes the load fail instead of passing unnoticed.
 */
function server(...pages: Page[]) {
  const left = pages.map((page) => ({ success: true, enabled: true, categories: [category], ...page }));
  return jest.fn(async (_body: object) => left.shift() ?? { success: false, network_error: true });
}

test("entries that break a rule are left out, and the others keep the server's order", () => {
  // Each of the first seven products breaks a rule, for instance 31 fields where 30 are allowed,
  // or a category whose name is blank. Of the three named "Ok", the second repeats both id and
  // category and is dropped, while the third is kept for its other category.
  const catalog = normalizeOzmoCatalog(
    [
      product("31-fields", { customFields: Array.from({ length: 31 }, (_, index) => field(`f${index}`)) }),
      product("blank-in-key", { customFields: [field("a b")] }),
      product("inherited-key", { customFields: [field("Constructor")] }),
      product("same-key", { customFields: [field("a"), field("a")] }),
      product("no list", { customFields: {} }),
      product("of-nothing", { category: { id: "none" } }),
      product("in-blank", { category: { id: "blank" } }),
      product("Ok", {
        customFields: [
          field("later", { sort_order: "3" }),
          field("negative", { sort_order: -2 }),
          field("fraction", { sort_order: 2.5, is_required: "true" }),
          field("missing", { is_required: true }),
        ],
      }),
      product("Ok", { name: "second of its name" }),
      product("Ok", { category: { id: "other" } }),
    ],
    [{ id: "unused", name: "x" }, { id: "blank", name: " " }, category, { id: "other", name: "y" }, null],
  );
  // "unused" is a valid category, but it goes because no kept product belongs to it.
  expect(catalog?.categories.map(({ id }) => id)).toEqual(["cards", "other"]);
  expect(catalog?.items.map(({ id, category: { name } }) => [id, name])).toEqual([
    ["Ok", "بطاقات"],
    ["Ok", "y"],
  ]);
  // -2, 2.5 and a missing order all become 0, and the stable sort keeps those three as sent,
  // before the 3. Only a real `true` makes a field required, not the text "true".
  const fields = catalog?.items[0]?.customFields.map((kept) => [kept.key, kept.sort_order, kept.is_required]);
  expect(fields).toEqual([
    ["negative", 0, false],
    ["fraction", 0, false],
    ["missing", 0, true],
    ["later", 3, false],
  ]);
});

test("a category's picture is only accepted from the store's own folder", () => {
  const { origin } = new URL(buildSettings.contentServerUrl);
  const file = `${"1".repeat(13)}-${"a".repeat(36)}.png`;
  // Only the folder differs between the two calls. The product is needed too, since a category
  // without products would be left out, picture and all.
  const pictureOf = (folder: string) => {
    const artworkUrl = `${origin}/digital-catalog/${folder}/${file}`;
    return normalizeOzmoCatalog([product(1)], [{ ...category, artworkUrl }])?.categories[0]?.artworkUrl;
  };
  expect(pictureOf("ozmostore/cards")).toContain(file);
  expect(pictureOf("games/cards")).toBeNull();
});

test("pages are joined, and the catalogue is cached for 48 hours, also after a restart", async () => {
  const scope = newScope();
  const request = server({ items: [product(1)], nextCursor: "b" }, { items: [product(2)], nextCursor: "" });
  const load = (now: number, options = {}) =>
    loadOzmoCatalog({ request, storage, scope, now, ...options }).then((loaded) => loaded?.items.length);
  // The second call starts while the first is running and joins it, so two loads cost only the two
  // page requests.
  expect(await Promise.all([load(1000), load(1000)])).toEqual([2, 2]);
  expect(request.mock.calls).toEqual([[{ limit: 200 }], [{ limit: 200, cursor: "b" }]]);
  expect(await load(1000 + OZMO_CATALOG_TTL_MS - 1)).toBe(2);

  // After a restart, the app only has the stored copy.
  const stored = await storage.getItem(ozmoCatalogCacheKey(scope));
  // A new scope has nothing in memory, so copying the stored text under its key leaves storage as
  // the only source, as after a restart.
  const restart = async (now: number) => {
    const restarted = newScope();
    await storage.setItem(ozmoCatalogCacheKey(restarted), stored!);
    return loadOzmoCatalog({ request, storage, scope: restarted, now });
  };
  expect(await restart(1000 + OZMO_CATALOG_TTL_MS - 1)).toMatchObject({ enabled: true });
  // At 999 the copy from 1000 lies in the future and isn't used. The server has no pages left, so
  // the rejection proves that it was asked.
  await expect(restart(999)).rejects.toThrow("catalog_unavailable");
  await expect(load(1000 + OZMO_CATALOG_TTL_MS)).rejects.toThrow("catalog_unavailable");
});

test("pages are shown as they arrive, and after a lost page the next load resumes there", async () => {
  const scope = newScope();
  const lost = { success: false, network_error: true };
  // The cursor from the first page survives the lost reply, so "b" is requested twice and the
  // first page only once.
  const request = server({ items: [product(1)], nextCursor: "b" }, lost, { items: [product(2)] });
  const seen: number[] = [];
  const load = (force: boolean) =>
    loadOzmoCatalog({ request, storage, scope, force, onPart: ({ items }) => seen.push(items.length) });
  await expect(load(false)).rejects.toThrow("catalog_unavailable");
  expect((await load(true))?.items).toHaveLength(2);
  // The forced load isn't handed the old part again, and the last page is returned without a call
  // to `onPart`, so one call remains.
  expect(seen).toEqual([1]);
  expect(request.mock.calls.map(([body]) => body)).toEqual([
    { limit: 200 },
    { limit: 200, cursor: "b" },
    { limit: 200, cursor: "b" },
  ]);
});

test("a forced load doesn't resume at a page that was lost ten minutes ago", async () => {
  const scope = newScope();
  const lost = { success: false, network_error: true };
  const replies = [{ items: [product(1)], nextCursor: "b" }, lost, lost, { items: [product(2)] }];
  const request = server(...replies);
  const load = (now: number, force = true) => loadOzmoCatalog({ request, storage, scope, force, now });
  // Age counts from the request of the first page, at 1. At 600,000 it is 599,999 ms, just under
  // ten minutes, so the load resumes at "b"; at 600,001 it is exactly ten minutes and the load
  // starts over.
  await expect(load(1, false)).rejects.toThrow("catalog_unavailable");
  await expect(load(600_000)).rejects.toThrow("catalog_unavailable");
  // Product 1 is gone, which shows that the pages kept until then were dropped and not merged.
  expect((await load(600_001))?.items.map(({ id }) => id)).toEqual(["2"]);
  expect(request.mock.calls.slice(1)).toEqual([
    [{ limit: 200, cursor: "b" }],
    [{ limit: 200, cursor: "b" }],
    [{ limit: 200 }],
  ]);
});

test("a second caller gets the pages that a running load already has", async () => {
  const scope = newScope();
  const pages = server({ items: [product(1)], nextCursor: "b" }, { items: [product(2)] });
  const seen: number[] = [];
  let back: ReturnType<typeof loadOzmoCatalog> | undefined;
  const request = jest.fn(async (body: object) => {
    const onPart = ({ items }: { items: readonly unknown[] }) => seen.push(items.length);
    // The second caller comes in during the request for the last page. It is given the first page
    // at once and then waits for the same load.
    if ("cursor" in body) back = loadOzmoCatalog({ request, storage, scope, onPart });
    return pages(body);
  });
  await loadOzmoCatalog({ request, storage, scope });
  expect(seen).toEqual([1]);
  expect((await back)?.items).toHaveLength(2);
  expect(request).toHaveBeenCalledTimes(2);
});

test.each([
  ["the answer that the store is closed", false],
  ["a catalogue without products", true],
])("%s isn't cached", async (_answer, enabled) => {
  const options = {
    request: server({ enabled, items: [] }, { items: products(1) }),
    storage,
    scope: newScope(),
  };
  expect(await loadOzmoCatalog(options)).toEqual({ enabled, items: [], categories: [] });
  // The next load has to ask the server again, and then finds the one product.
  expect(await storage.getItem(ozmoCatalogCacheKey(options.scope))).toBeNull();
  expect((await loadOzmoCatalog(options))?.items).toHaveLength(1);
});

test("a stored catalogue without products, as earlier versions kept it, isn't used", async () => {
  const scope = newScope();
  const empty = { enabled: true, items: [], categories: [], cachedAt: Date.now() };
  await storage.setItem(ozmoCatalogCacheKey(scope), JSON.stringify(empty));
  const loaded = await loadOzmoCatalog({ request: server({ items: products(1) }), storage, scope });
  expect(loaded?.items).toHaveLength(1);
});

/**
 * Every page names its index as the next cursor, the last one included unless `last` overrides it.
 */
const pages = (count: number, size: number, last: Page = {}) =>
  Array.from({ length: count }, (_, index) => ({
    items: products(size),
    nextCursor: String(index),
    ...(index === count - 1 && last),
  }));

// A reply without a category list is refused even if it says the store is closed. The second case
// gets cursors "0", "1" and "0" again, and the third still has a next cursor after the limit of
// ten pages.
test.each([
  ["catalog_unavailable", [{ enabled: false, categories: undefined }]],
  ["catalog_page_repeated", [...pages(2, 1), { items: [], nextCursor: "0" }]],
  ["catalog_incomplete", pages(10, 1)],
])("%s", async (code, replies) => {
  const loaded = loadOzmoCatalog({ request: server(...replies), storage, scope: newScope() });
  await expect(loaded).rejects.toThrow(code);
});

test("only the first 2,000 products of a larger catalogue are shown", async () => {
  const numbered = (first: number, count: number) =>
    Array.from({ length: count }, (_, index) => product(first + index));
  // Nine pages of 200 make 1,800, and the tenth brings 2,001. That ends the load despite its next
  // cursor, and product 2000 is cut off.
  const replies = Array.from({ length: 10 }, (_, page) => ({
    items: numbered(page * 200, page === 9 ? 201 : 200),
    nextCursor: String(page),
  }));
  const loaded = await loadOzmoCatalog({ request: server(...replies), storage, scope: newScope() });
  expect(loaded?.items).toHaveLength(2000);
  expect(loaded?.items.at(-1)?.id).toBe("1999");
});

test("a forced load replaces the running one", async () => {
  const scope = newScope();
  let answer = (_page: ReplyEnvelope) => {};
  const slow = () => new Promise<ReplyEnvelope>((resolve) => (answer = resolve));
  const plain = loadOzmoCatalog({ request: slow, storage, scope });
  // Gives the plain load time to get past reading storage, so that it is replaced while its
  // request is open.
  await new Promise((resolve) => setTimeout(resolve, 50));
  const forced = loadOzmoCatalog({ request: server({ items: products(3) }), storage, scope, force: true });
  expect((await forced)?.items).toHaveLength(3);
  answer({ success: true, enabled: true, items: products(1), categories: [category] });
  // The late answer must not overwrite the newer catalogue. The last load has a server without
  // pages, so its three products can only come from memory.
  expect(await plain).toBeNull();
  expect((await loadOzmoCatalog({ request: server(), storage, scope }))?.items).toHaveLength(3);
});
