/*
 * Runs the remote media cache against a local server, with files and the stored record read back
 * to see what was kept. The server's list of requests shows whether a call downloaded or reused a
 * copy. Each test has its own scope, so that entries of one don't answer for another.
 */
import { deleteFile, fileInfo, readText, writeText } from "../platform/files";
import { storage } from "../platform/storage";
import { REMOTE_MEDIA_ROOT } from "./folders";
import { invalidateRemoteMediaScope, prepareRemoteMedia, pruneRemoteMediaCache } from "./remoteMedia";
import { cleanMediaScope, mediaFileName, mediaNameHash, readRemoteMediaItem } from "./remoteMediaItem";
import { sendFile, startMediaServer } from "./testing/mediaServer";

const RECORD = "@sarvo_remote_media_cache_v1";
const HOUR = 3_600_000;

let server: Awaited<ReturnType<typeof startMediaServer>>;
/** Sends the pending reply of "/slow". */
let answerSlow: () => void;
beforeAll(async () => {
  server = await startMediaServer({
    "/a.png": sendFile("image/png", "picture a"),
    "/b.png": sendFile("image/png", "picture b"),
    "/slow.png": (request, response) => {
      // The reply is held back until the test asks for it. A new request replaces the function, so
      // wait with `requestFor` before calling it.
      answerSlow = () => sendFile("image/png", "slow picture")(request, response);
    },
  });
});
afterAll(() => server.stop());
// The same array is emptied, so that each test counts from zero.
beforeEach(() => server.requests.splice(0));
afterEach(() => jest.restoreAllMocks());

const stored = async () => JSON.parse((await storage.getItem(RECORD)) ?? "{}") as Record<string, object>;
const requestFor = async (path: string) => {
  while (!server.requests.includes(path)) await new Promise((resolve) => setTimeout(resolve, 5));
};

it("returns local copies for a day, and downloads changed, missing or forced files again", async () => {
  const items = [{ key: "a", url: server.address("/a.png"), title: "كما هو" }];
  const prepare = (options = {}) => prepareRemoteMedia(items, { scope: "banner", ...options });

  const [first] = await prepare();
  expect(first).toMatchObject({ cached: true, title: "كما هو", type: "image", id: "a" });
  expect(first?.uri).toMatch(/sarvo-remote-media\/banner\/[0-9a-f]{8}\.png$/);
  expect(await prepare()).toEqual([first]);
  expect(server.requests).toHaveLength(1);

  // An emptied file no longer counts as a copy, even though its entry is recent.
  await writeText(first?.uri ?? "", "");
  expect(await prepare()).toEqual([first]);
  await prepare({ force: true });
  // Exactly a day ahead, the entry is no longer fresh. With the first, the emptied and the forced
  // download, this makes four requests.
  jest.spyOn(Date, "now").mockReturnValue(Date.now() + 24 * HOUR);
  await prepare();
  expect(server.requests).toHaveLength(4);

  // The key stays, so the old entry is found, but its address differs. Its file is deleted because
  // the new one has another name.
  items[0] = { key: "a", url: server.address("/b.png"), title: "" };
  const [changed] = await prepare();
  expect(await readText(changed?.uri ?? "")).toBe("picture b");
  expect((await fileInfo(first?.uri ?? "")).exists).toBe(false);
});

it("accepts the first twenty secure items, and returns the remote address if a download fails", async () => {
  const missing = server.address("/missing.png");
  // The limit applies after the filter: the first two items are dropped, and 20 of the 25 others
  // remain.
  const items = [{ url: "http://example.com/a.png" }, { url: "?" }, ...Array(25).fill({ imageUrl: missing })];
  const prepared = await prepareRemoteMedia(items, { scope: "many" });
  expect(prepared).toHaveLength(20);
  expect(new Set(prepared.map(({ uri, cached }) => `${uri} ${cached}`))).toEqual(
    new Set([`${missing} false`]),
  );
  // A failed download leaves no entry, so a later call tries again.
  expect(Object.keys(await stored()).filter((key) => key.startsWith("many:"))).toEqual([]);
});

it("shares a running download, but not with a request made after the scope was invalidated", async () => {
  const items = [{ url: server.address("/slow.png") }];
  const prepare = () => prepareRemoteMedia(items, { scope: "home" });
  const heard = [jest.fn(), jest.fn()];
  const together = heard.map((onProgress) => prepareRemoteMedia(items, { scope: "home", onProgress }));
  await requestFor("/slow.png");
  expect(server.requests).toHaveLength(1);

  // The epoch rises before the first wait inside the call, so `later` already belongs to the new
  // epoch although the deletion is still pending.
  const invalidated = invalidateRemoteMediaScope("home");
  const later = prepare();
  await invalidated;
  answerSlow();
  // The epoch no longer matches at the commit, so the items fall back to their remote addresses.
  for (const [item] of await Promise.all(together))
    expect(item).toMatchObject({ uri: item?.url, cached: false });
  heard.forEach((onProgress) => expect(onProgress).toHaveBeenLastCalledWith(1));

  // Without this, the wait below would end at the first request instead of the one made for
  // `later`.
  server.requests.splice(0);
  await requestFor("/slow.png");
  answerSlow();
  const [fresh] = await later;
  expect(fresh?.cached).toBe(true);
  expect(await readText(fresh?.uri ?? "")).toBe("slow picture");

  await invalidateRemoteMediaScope("home");
  expect((await fileInfo(`${REMOTE_MEDIA_ROOT}home/`)).exists).toBe(false);
  expect(Object.keys(await stored()).filter((key) => key.startsWith("home:"))).toEqual([]);
});

it("prunes entries that are old, undated or without a file", async () => {
  // Entries of earlier tests would change the number of removed ones.
  await storage.removeItem(RECORD);
  const [kept, lost] = await prepareRemoteMedia(
    [{ url: server.address("/a.png") }, { url: server.address("/b.png") }],
    { scope: "prune" },
  );
  await deleteFile(lost?.uri ?? "");
  const entries = await stored();
  const old = { uri: kept?.uri, cachedAt: Date.now() - 25 * HOUR };
  await storage.setItem(
    RECORD,
    JSON.stringify({ ...entries, old: { ...old, uri: "file:///old" }, undated: {} }),
  );

  // The three are the entry whose file was deleted, the one 25 hours old, and the one without a
  // date.
  expect(await pruneRemoteMediaCache()).toEqual({ removedFiles: 3 });
  expect(Object.keys(await stored())).toEqual([`prune:${kept?.url}`]);
});

it("names files and scopes alike on every phone", () => {
  const extensionOf = (item: object) => mediaFileName("s", readRemoteMediaItem(item)).split(".").pop();
  // The hash is pinned, as another result would give the same item another file name.
  expect(mediaNameHash("abc")).toBe("1a47e90b");
  // The MIME type outranks the address: "mov" wins over ".mp4". Without it the address's ending
  // decides, and an image with neither becomes "jpg".
  expect(extensionOf({ type: "video", mimeType: "video/quicktime", url: "https://a.b/c.mp4" })).toBe("mov");
  expect(extensionOf({ type: "video", url: "https://a.b/c.MP4?x=1" })).toBe("mp4");
  expect(extensionOf({ url: "https://a.b/c" })).toBe("jpg");
  // A scope becomes a folder name, so ".." must not survive, and an empty result needs a
  // substitute.
  expect(["a b/c", "", "..", "x".repeat(100)].map(cleanMediaScope)).toEqual([
    "a-b-c",
    "media",
    "media",
    "x".repeat(80),
  ]);
});
