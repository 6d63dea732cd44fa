/*
 * Exercises the library of AI results from the stored text up to what a screen shows: merging and
 * limits of the lists, events between open libraries, downloads into the account's folder and the
 * proof that an order was never placed. The tests share one repository and its storage, so each
 * gets an account of its own and needs no cleaning up between them. Downloads go to a local media
 * server whose delays make overlaps visible.
 */
import { renderHook, waitFor } from "@testing-library/react";
import { sendFile, startMediaServer } from "../../../../files/testing/mediaServer";
import { deleteFile, fileInfo } from "../../../../platform/files";
import { storage } from "../../../../platform/storage";
import { aiResultDirectory, persistVoiceResult } from "./aiResultFiles";
import { aiResults } from "./aiResultRepository";
import { useIsCopyComing, useResultCopy } from "./resultCopies";
import { provesNeverPlaced } from "./serverLists";
import { createAiResultLibrary } from "./useAiResultLibrary";

let scope = "";
let accounts = 41;

// A new number for each test, starting with account:42, keeps lists and events of earlier tests
// out of the next one.
beforeEach(() => {
  accounts += 1;
  scope = `account:${accounts}`;
});

/**
 * Must equal the repository's own key, as some tests write raw text below it.
 */
const keyOf = (kind: string) => `@sarvo_ai_results_v1:${scope}:${kind}`;

test("written records come first and are merged over the stored ones, except for undefined fields", async () => {
  const createdAt = "2026-01-02T03:04:05.000Z";
  await aiResults.put(scope, "image", { id: "a", createdAt, title: "محل", status: "created" });
  await aiResults.put(scope, "image", { id: "b" });
  // Before this call the list is b, a. The written c and a move to the front in the given order,
  // and b follows. The stored time of "a" wins over the given one.
  const items = await aiResults.putMany(scope, "image", [
    { id: "c", createdAt },
    { id: "a", createdAt: "2027-01-01T00:00:00.000Z", title: undefined, status: "ready" },
  ]);
  expect(items).toEqual([
    { id: "c", createdAt },
    { id: "a", createdAt, title: "محل", status: "ready" },
    { id: "b", createdAt: expect.any(String) },
  ]);
  expect(await aiResults.remove(scope, "image", "c")).toHaveLength(2);
  await expect(aiResults.put(scope, "image", { id: " " })).rejects.toThrow("مرجع النتيجة غير صالح.");
});

test("only the music history has a maximum length", async () => {
  const records = Array.from({ length: 60 }, (_, index) => ({ id: String(index) }));
  expect(await aiResults.putMany(scope, "image", records)).toHaveLength(60);
  // The cut is made at the end, after the written records were put first, so "0" to "49" stay and
  // the last ten are dropped.
  const history = await aiResults.putMany(scope, "music-orders", records);
  expect(history.map(({ id }) => id)).toEqual(records.slice(0, 50).map(({ id }) => id));
});

// An unknown version, a missing list and text that isn't JSON all count as unreadable, not as
// empty.
test.each(['{"version":2,"items":[]}', '{"version":1}', "broken"])(
  "a list that can't be read is reported, and the next order moves it to another key: %s",
  async (stored) => {
    await storage.setItem(keyOf("image"), stored);
    const library = createAiResultLibrary(scope, "image");
    await library.reload();
    expect(library.snapshot()).toMatchObject({
      items: [],
      loading: false,
      error: expect.stringMatching(/أعد المحاولة/),
    });
    // Without a record nothing is written, so the read error must come through instead of an empty
    // list.
    await expect(library.rememberMany([])).rejects.toThrow();

    // A real order must not be blocked by the damaged list. The old text is kept under a second
    // key, as it may name paid results.
    await library.rememberOrder({ id: "a" });
    expect(await library.reload()).toMatchObject([{ id: "a" }]);
    expect(await storage.getItem(`${keyOf("image")}:unreadable`)).toBe(stored);
  },
);

test("an entry that isn't a record is left out, and the others stay", async () => {
  // The unknown field `later` must survive reading.
  const items = [null, { id: "a", later: 1 }, "b"];
  await storage.setItem(keyOf("image"), JSON.stringify({ version: 1, items }));
  expect(await aiResults.list(scope, "image")).toEqual([{ id: "a", later: 1 }]);
});

test("a list that was read before a write doesn't replace it on the screen", async () => {
  const library = createAiResultLibrary(scope, "video");
  const close = library.open();
  const shown: number[] = [];
  library.subscribe(() => shown.push(library.snapshot().items.length));
  // The read starts before both writes and may end after them. Its older list must not be the last
  // one shown. Writes to one key run in turn, so "b" ends up first.
  await Promise.all([library.reload(), library.remember({ id: "a" }), library.remember({ id: "b" })]);
  close();
  expect(shown.at(-1)).toBe(2);
  expect(library.snapshot().items.map(({ id }) => id)).toEqual(["b", "a"]);
});

test("all screens of the same account and kind show a written list", async () => {
  const [writer, other, reader] = [1, 2, 3].map(() => createAiResultLibrary(scope, "video"));
  // The writer stays closed: writing doesn't need an open library, but following the others'
  // writes does.
  const closes = [other, reader].map((library) => library?.open());
  await writer?.remember({ id: "a" });
  await other?.remember({ id: "b" });
  expect(reader?.snapshot()).toMatchObject({ items: [{ id: "b" }, { id: "a" }], loading: false });

  closes.forEach((close) => close?.());
  // After closing, the reader keeps its last two entries and no longer hears of the removal.
  await writer?.remove("a");
  expect(reader?.snapshot().items).toHaveLength(2);
});

test("missing files are downloaded at the next opening, one after another, and the list keeps its order", async () => {
  let running = 0;
  const send = sendFile("image/png");
  // Each reply is held for 20 ms, so a second download started meanwhile would find the counter at
  // 2. It is lowered before sending, because the next request may follow the reply at once.
  const sendAlone = (...exchange: Parameters<typeof send>) => {
    running += 1;
    expect(running).toBe(1);
    setTimeout(() => {
      running -= 1;
      send(...exchange);
    }, 20);
  };
  // There is no route for "/b.png", so that download fails between two that succeed.
  const server = await startMediaServer({ "/a.png": sendAlone, "/c.png": sendAlone });
  const records = ["a", "b", "c"].map((id) => ({ id, url: server.address(`/${id}.png`) }));
  await aiResults.putMany(scope, "image", records);

  const library = createAiResultLibrary(scope, "image");
  const close = library.open();
  const copy = { localUri: expect.stringMatching(/^file:/) };
  await waitFor(() =>
    expect(library.snapshot().items).toMatchObject([{ id: "a", ...copy }, { id: "b" }, { id: "c", ...copy }]),
  );
  // The match above ignores additional fields, so the missing copy is checked by itself.
  expect(library.snapshot().items[1]).not.toHaveProperty("localUri");
  close();
  server.stop();
});

// The columns are the expected proof, the ids in the server's list and its limit. Absence only
// proves something if the list can't have been cut before "new". With limit 2, "other" and "old"
// reach back beyond it, while "other" and "newer" may have pushed it out.
test.each([
  ["is listed", false, ["new", "old"], 30],
  ["is missing in a list that isn't full", true, ["old"], 30],
  ["is missing in a full list with an older order", true, ["other", "old"], 2],
  ["is missing in a full list without an older order", false, ["other", "newer"], 2],
  ["is missing in a list without a known limit", false, ["other", "newer"], undefined],
  ["is missing in an empty list", true, [], undefined],
  ["is missing in a list with another phone's older order", true, ["other", "2026-01-07"], undefined],
  [
    "is missing in a list with another phone's order of that day",
    false,
    ["other", "2026-01-07T23:30"],
    undefined,
  ],
])("an order that %s counts as never placed: %s", (_, isProven, ids, limit) => {
  // Gives "newer" January 9, "new" January 8 and "old" January 7. Listed ids double as times, so
  // only those written as dates say when another phone ordered.
  const stored = ["newer", "new", "old"].map((id, index) => ({ id, createdAt: `2026-01-0${9 - index}` }));
  const listed = ids.map((id) => ({ id, createdAt: id }));
  expect(provesNeverPlaced("new", { listed, limit }, stored)).toBe(isProven);
});

test("a result's file is downloaded once, even if the result changes meanwhile", async () => {
  const send = sendFile("image/webp");
  const server = await startMediaServer({ "/a.png": (...exchange) => setTimeout(send, 50, ...exchange) });
  const library = createAiResultLibrary(scope, "image");
  const record = await library.remember({ id: "a", url: server.address("/a.png"), status: "created" });

  // Both pins start before the record changes and must share one request. The file is then added
  // to the stored record, so "ready" isn't overwritten by the older "created".
  const pins = [library.pin(record), library.pin(record)];
  await library.remember({ id: "a", status: "ready" });
  const [pinned] = await Promise.all(pins);
  expect(pinned).toMatchObject({ status: "ready", mimeType: "image/webp", size: 7 });
  // The extension follows the type that the server sent, not the ".png" of the link.
  expect(pinned?.localUri).toMatch(/\/image\/\d+_\w+\.webp$/);
  expect(await library.pin(record)).toEqual(pinned);
  expect(server.requests).toHaveLength(1);

  // The record still names the deleted file, so a pin has to notice the loss and download it again
  // under a new name.
  await deleteFile(pinned?.localUri ?? "");
  expect((await library.pin(record)).localUri).not.toBe(pinned?.localUri);
  expect(server.requests).toHaveLength(2);
  server.stop();
});

test("a result isn't shown from its link while its copy is loading, unless that fails", async () => {
  let end = () => {};
  const server = await startMediaServer({
    "/half.png": (_, response) => {
      // Two of four announced bytes give a share of 0.5, and the reply stays open until the test
      // calls `end`.
      response.writeHead(200, { "content-type": "image/png", "content-length": 4 }).write("ha");
      end = () => response.end("lf");
    },
  });
  const library = createAiResultLibrary(scope, "image");
  const [record, lost] = ["/half.png", "/lost.png"].map((path) => ({ id: path, url: server.address(path) }));
  const coming = renderHook(() => [useIsCopyComing(record!), useResultCopy(record!.url)?.share]).result;
  const pin = library.pin(record!);
  await waitFor(() => expect(coming.current).toEqual([true, 0.5]));
  end();
  // A copy that nobody has asked for yet also counts as coming. Only the failed download changes
  // that, so that the link can be shown instead.
  expect(renderHook(() => useIsCopyComing(lost!)).result.current).toBe(true);
  await expect(library.pin(lost!)).rejects.toThrow();
  expect(renderHook(() => useIsCopyComing(lost!)).result.current).toBe(false);
  await pin;
  server.stop();
});

test("each account has its own folders, and without an account no files are stored", async () => {
  // Ten characters give 40 digits, which fit into a single folder name.
  expect(await aiResultDirectory("account:42", "voice")).toMatch(
    /sarvo-ai-library\/006100630063006f0075006e0074003a00340032\/voice\/$/,
  );
  await expect(aiResultDirectory("unbound", "voice")).rejects.toThrow("تعذر تحديد مساحة حفظ الحساب.");

  const { localUri, size } = await persistVoiceResult(scope, { base64Audio: "AP+A", fileName: "ad.wav" });
  expect(localUri).toMatch(/\.wav$/);
  expect(await fileInfo(localUri)).toMatchObject({ size });
  const empty = persistVoiceResult(scope, { base64Audio: "", fileName: "ad.wav" });
  await expect(empty).rejects.toThrow("تعذر حفظ الملف الصوتي داخل التطبيق.");
});
