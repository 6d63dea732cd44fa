/*
 * Checks the limits by which old files are deleted, the pause between maintenance runs, and the
 * names and holders of working files. The clock is fixed at `NOW`. Files are written under an
 * earlier clock to make them old, and later runs are simulated by moving the clock or passing a
 * later time.
 */
import { cacheFolder, documentsFolder, fileInfo, listFolder, makeFolder, writeText } from "../platform/files";
import { storage } from "../platform/storage";
import { retainLocalFile } from "./filesInUse";
import { AI_VIDEO_PREVIEW_CACHE_DIR, SARVO_TEMP_ROOT } from "./folders";
import { pruneFolder } from "./pruneFolder";
import { runAppStorageMaintenance } from "./storageMaintenance";
import { createTemporaryFileUri, deleteFileQuietly } from "./workingFiles";

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const NOW = Date.UTC(2026, 0, 15);

/**
 * Sets the clock back while it writes, so that the file counts as `age` old, then returns it to
 * `NOW`. The calls share this one clock, so await each before the next.
 */
async function writeFileOf(age: number, uri: string, content = "x") {
  jest.spyOn(Date, "now").mockReturnValue(NOW - age);
  await makeFolder(uri.slice(0, uri.lastIndexOf("/") + 1));
  await writeText(uri, content);
  jest.spyOn(Date, "now").mockReturnValue(NOW);
  return uri;
}

const exists = async (uri: string) => (await fileInfo(uri)).exists;

beforeEach(() => jest.spyOn(Date, "now").mockReturnValue(NOW));
afterEach(() => jest.restoreAllMocks());

describe("pruning a folder", () => {
  const folder = `${cacheFolder}prune/`;

  // Going from new to old, `newest` takes 5 of the 10 bytes. `tooLarge` would make 11, so it goes
  // and its 6 bytes don't count. `second` and `third` bring the total to 7 bytes and three files,
  // which leaves no place for `oneTooMany`. The 9 bytes in use would have upset this sum.
  // `tooDeep` stays despite its nine days, as it lies four folders down.
  it("keeps the newest files within age, number and size, and leaves files in use out of the count", async () => {
    const policy = { maxAgeMs: DAY, maxBytes: 10, maxFiles: 3 };
    const inUse = await writeFileOf(1 * HOUR, `${folder}in-use`, "123456789");
    const newest = await writeFileOf(2 * HOUR, `${folder}a/newest`, "12345");
    const tooLarge = await writeFileOf(3 * HOUR, `${folder}too-large`, "123456");
    const second = await writeFileOf(4 * HOUR, `${folder}second`);
    const third = await writeFileOf(5 * HOUR, `${folder}a/b/c/third`);
    const oneTooMany = await writeFileOf(6 * HOUR, `${folder}one-too-many`);
    const tooDeep = await writeFileOf(9 * DAY, `${folder}a/b/c/d/too-deep`);
    const release = retainLocalFile(inUse);

    await pruneFolder(folder, policy, NOW);
    expect(await Promise.all([inUse, newest, second, third, tooDeep].map(exists))).not.toContain(false);
    expect(await Promise.all([tooLarge, oneTooMany].map(exists))).toEqual([false, false]);

    await release();
    // A day later the two files are 25 and 26 hours old, past the limit of one day, and the
    // released file has lost its protection.
    await pruneFolder(folder, policy, NOW + DAY);
    expect(await Promise.all([inUse, newest].map(exists))).toEqual([false, false]);
  });
});

describe("the maintenance run", () => {
  // Both cached files are four days old: too old for the temporary folder's three days, but within
  // the seven for previews. In the documents folder the name decides, not the age: case is
  // ignored, and a statement without a number stays.
  it("cleans every folder by its own policy and then rests for six hours", async () => {
    const temporary = await writeFileOf(4 * DAY, `${SARVO_TEMP_ROOT}general/old.tmp`);
    const preview = await writeFileOf(4 * DAY, `${AI_VIDEO_PREVIEW_CACHE_DIR}kept.mp4`);
    for (const name of ["SARVO-update.apk", "debt_statement_12.txt", "Debt_Statement_.txt", "notes.txt"]) {
      await writeFileOf(30 * DAY, documentsFolder + name);
    }
    await writeFileOf(0, `${documentsFolder}ai-video-preview-cache/old.mp4`);

    await runAppStorageMaintenance();
    expect([await exists(temporary), await exists(preview)]).toEqual([false, true]);
    expect((await listFolder(documentsFolder)).sort()).toEqual(["Debt_Statement_.txt", "notes.txt"]);
    expect(await storage.getItem("@sarvo_storage_maintenance_v1")).toBe(String(NOW));

    await writeFileOf(0, `${documentsFolder}sarvo-update.apk`);
    // One millisecond before six hours nothing may be cleaned or stored. If this call stored its
    // time, the run at exactly six hours would be skipped too.
    jest.spyOn(Date, "now").mockReturnValue(NOW + 6 * HOUR - 1);
    await runAppStorageMaintenance();
    expect(await listFolder(documentsFolder)).toContain("sarvo-update.apk");
    jest.spyOn(Date, "now").mockReturnValue(NOW + 6 * HOUR);
    await runAppStorageMaintenance();
    expect(await listFolder(documentsFolder)).not.toContain("sarvo-update.apk");
  });
});

describe("working files", () => {
  // Unfit characters become underscores, which are trimmed at the ends: "My song!" gives
  // "My_song". A category with nothing left, or only dots, becomes "general". Dots in a stem may
  // stay, as they are only part of a longer name.
  it.each([
    ["ai-music", "My song!", ".MP3", /^ai-music\/My_song_\d+_[0-9a-z]{8}\.mp3$/],
    ["صور", "../x", "", /^general\/\.\._x_\d+_[0-9a-z]{8}\.tmp$/],
    ["..", "", "a/b", /^general\/temp_\d+_[0-9a-z]{8}\.a_b$/],
  ])("names a file of category %p, stem %p and extension %p", async (category, stem, extension, expected) => {
    const uri = await createTemporaryFileUri(category, stem, extension);
    expect(uri.slice(SARVO_TEMP_ROOT.length)).toMatch(expected);
  });

  it("never deletes another app's file", async () => {
    expect(await deleteFileQuietly("content://picker/song.mp3")).toBe(false);
  });

  it("runs the first holder's action after the last release", async () => {
    const first = jest.fn();
    const second = jest.fn();
    const releaseFirst = retainLocalFile("file:///held", first);
    const releaseSecond = retainLocalFile("file:///held", second);
    await releaseFirst();
    // A second release by the same holder must not count, or the action would run while the other
    // still holds the file.
    await releaseFirst();
    expect(first).not.toHaveBeenCalled();
    await releaseSecond();
    expect(first).toHaveBeenCalledTimes(1);
    expect(second).not.toHaveBeenCalled();
  });
});
