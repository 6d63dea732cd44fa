/*
 * Checks the video library through its two public calls, which both reconcile the stored index
 * with the files in the folder. Each test first fills the two, in agreement or deliberately not,
 * then looks at the returned lists, the stored ids and the folder. The finished video is written
 * once for several tests, as adding a video copies it and leaves the source in place.
 */
import {
  cacheFolder,
  documentsFolder,
  fileInfo,
  listFolder,
  makeFolder,
  writeText,
} from "../../../../platform/files";
import * as files from "../../../../platform/files";
import { storage } from "../../../../platform/storage";
import { listLyricVideos, retainLyricVideo, type SavedLyricVideo } from "./videoLibrary";

const KEY = "@sarvo_lyric_videos_v1";
const FOLDER = `${documentsFolder}sarvo-lyric-videos/`;
const FINISHED = `${cacheFolder}finished.mp4`;
const MINE = "account:1";
const video = "x".repeat(5000);

/**
 * The number is also the creation time, so a higher one is newer.
 */
function entry(number: number, scope = MINE): SavedLyricVideo {
  const id = `video_00${number}`;
  return { id, uri: `${FOLDER}${id}.mp4`, scope, title: `أغنية ${number}`, bytes: 5000, createdAt: number };
}

async function fill(entries: SavedLyricVideo[], index: string = JSON.stringify(entries)): Promise<void> {
  await files.deleteFile(FOLDER);
  await makeFolder(FOLDER);
  for (const { uri } of entries) await writeText(uri, video);
  await storage.setItem(KEY, index);
}

const titles = async (scope = MINE) => (await listLyricVideos(scope)).map(({ title }) => title);
const storedIds = async () =>
  (JSON.parse((await storage.getItem(KEY)) ?? "") as SavedLyricVideo[]).map(({ id }) => id);

beforeAll(() => writeText(FINISHED, video));
afterEach(() => jest.restoreAllMocks());

test("keeps the newest five of all accounts and shows each account its own", async () => {
  // Six entries exceed the limit of five, so the oldest, 1, goes. Entry 3 takes a place although
  // it belongs to another account.
  await fill([entry(1), entry(2), entry(3, "account:2"), entry(4), entry(5), entry(6)]);
  expect(await titles()).toEqual(["أغنية 6", "أغنية 5", "أغنية 4", "أغنية 2"]);
  expect(await titles("account:2")).toEqual(["أغنية 3"]);
  expect(await storedIds()).toHaveLength(5);
  expect(await listFolder(FOLDER)).not.toContain("video_001.mp4");

  const kept = await retainLyricVideo({ uri: FINISHED, title: "ن".repeat(70), scope: "account:2" });
  expect(kept).toMatchObject({ bytes: 5000, title: "ن".repeat(60), scope: "account:2" });
  // The new video evicts video_002, the oldest, which belongs to the other account.
  expect(await storedIds()).toEqual([kept.id, "video_006", "video_005", "video_004", "video_003"]);
  expect((await listFolder(FOLDER)).sort()).toEqual((await storedIds()).map((id) => `${id}.mp4`).sort());
  expect((await fileInfo(FINISHED)).exists).toBe(true);
  expect((await retainLyricVideo({ uri: FINISHED, title: "", scope: MINE })).title).toBe("فيديو كلمات");
});

test("entries without a video and videos without an entry are deleted; other files stay", async () => {
  const elsewhere = { ...entry(4), uri: `${cacheFolder}video_004.mp4` };
  await fill([entry(1), entry(2), entry(3)], JSON.stringify([entry(1), entry(2), elsewhere]));
  // Exactly 4096 bytes still counts as no video, as the size must be above that.
  await writeText(entry(2).uri, "x".repeat(4096));
  // The name has five characters before its extension, too few for an id, so the cleanup passes
  // over it.
  await writeText(`${FOLDER}short.mp4`, video);
  await writeText(elsewhere.uri, video);
  expect(await titles()).toEqual(["أغنية 1"]);
  expect((await listFolder(FOLDER)).sort()).toEqual(["short.mp4", "video_001.mp4"]);
});

test("after a failed read, nothing is deleted, written or added", async () => {
  await fill([entry(1)]);
  // One failure is for the listing and one for the adding; the third read reaches the real storage
  // again.
  jest
    .spyOn(storage, "getItem")
    .mockRejectedValueOnce(new Error("busy"))
    .mockRejectedValueOnce(new Error("busy"));
  await expect(titles()).rejects.toThrow("busy");
  await expect(retainLyricVideo({ uri: FINISHED, title: "", scope: MINE })).rejects.toThrow("busy");
  expect(await titles()).toEqual(["أغنية 1"]);

  // A size that can't be read counts as unknown, not as zero, so the entry stays.
  jest.spyOn(files, "fileInfo").mockRejectedValueOnce(new Error("busy"));
  expect(await titles()).toEqual(["أغنية 1"]);
});

test("with an unreadable index, the list is empty, nothing is deleted, and new videos can be added", async () => {
  await fill([entry(1)], "{broken");
  expect(await titles()).toEqual([]);
  await retainLyricVideo({ uri: FINISHED, title: "جديدة", scope: MINE });
  // This has to come before the next listing: the index is readable again by then, and the listing
  // deletes video_001.mp4 as a file without an entry.
  expect(await listFolder(FOLDER)).toContain("video_001.mp4");
  expect(await titles()).toEqual(["جديدة"]);
});

test("an incomplete video isn't added", async () => {
  await fill([entry(1)]);
  const small = `${cacheFolder}small.mp4`;
  await writeText(small, "x".repeat(4000));
  const keep = (uri: string, scope = MINE) => retainLyricVideo({ uri, title: "", scope });
  await expect(keep(small)).rejects.toThrow("LYRIC_EXPORT_MISSING");
  await expect(keep("content://a.mp4")).rejects.toThrow("LYRIC_LOCAL_STORAGE_UNAVAILABLE");
  await expect(keep(FINISHED, "")).rejects.toThrow("LYRIC_LOCAL_STORAGE_UNAVAILABLE");
  // 4500 bytes pass as a video but differ from the source's 5000, so the copy is rejected and
  // deleted.
  jest.spyOn(files, "copyFile").mockImplementationOnce((_, to) => writeText(to, "x".repeat(4500)));
  await expect(keep(FINISHED)).rejects.toThrow("LYRIC_EXPORT_INCOMPLETE");
  expect(await listFolder(FOLDER)).toEqual(["video_001.mp4"]);
  expect(await titles()).toEqual(["أغنية 1"]);
});
