/*
 * Runs the export from job to library against a fake native renderer. A run downloads the track,
 * starts the renderer and then follows its events, so a test waits with `rendering` until both the
 * request and the listener exist, and only then sends events by hand. Downloads write small files,
 * which lets the tests check who deletes what and when. The fake renderer and the cache files are
 * shared by the tests and reset before each one.
 */
import * as mediaDownload from "../../../../files/mediaDownload";
import * as mediaSaveShare from "../../../../files/mediaSaveShare";
import { hasContent } from "../../../../files/workingFiles";
import * as alert from "../../../../platform/alert";
import { cacheFolder, writeText } from "../../../../platform/files";
import { storage } from "../../../../platform/storage";
import type { LyricVideoEvent, LyricVideoRenderRequest } from "../renderer";
import { LYRIC_VIDEO_DEFAULTS } from "../videoOptions";
import { createLyricVideoExport, type LyricVideoJob } from "./lyricVideoExport";

/** A renderer that does what the test tells it. */
const mockRenderer = {
  listeners: new Set<(event: Partial<LyricVideoEvent>) => void>(),
  requests: [] as LyricVideoRenderRequest[],
  cancelled: [] as string[],
  // The event's name is ignored, and removing the subscription shows up in the size of the set.
  addListener(_: string, listener: (event: Partial<LyricVideoEvent>) => void) {
    this.listeners.add(listener);
    return { remove: () => this.listeners.delete(listener) };
  },
  async startAsync(request: LyricVideoRenderRequest) {
    // Stored before the id is made, so the first request gets `job1` and the second `job2`.
    this.requests.push(request);
    return { jobId: `job${this.requests.length}` };
  },
  async cancelAsync(jobId: string) {
    this.cancelled.push(jobId);
  },
  // All listeners get the event, whichever job it names; telling jobs apart is left to the export.
  send(event: Partial<LyricVideoEvent>) {
    this.listeners.forEach((listener) => listener(event));
  },
};
// Jest moves this call above the imports. Its factory may use the outer variable because the name
// starts with "mock".
jest.mock("../../../../platform/nativeModules", () => ({
  ...jest.requireActual("../../../../platform/nativeModules"),
  getNativeModule: (name: string) => (name === "SarvoLyricVideo" ? mockRenderer : null),
}));

const PICTURE = `${cacheFolder}picture.jpg`;
const FINISHED = `${cacheFolder}finished.mp4`;
const job: LyricVideoJob = {
  ...LYRIC_VIDEO_DEFAULTS,
  imageUri: PICTURE,
  audioUrl: "https://media.example/song.mp3",
  words: [{ word: "يا ليل", startS: 1, endS: 2 }],
  sourceLyrics: "",
  orderId: "mc_1",
};
/**
 * The number is that of the renderer's request, and `bytes` matches the 5000 characters written to
 * the finished file.
 */
const completed = (number: number) => ({
  jobId: `job${number}`,
  state: "completed" as const,
  uri: FINISHED,
  bytes: 5000,
});

let download: jest.SpyInstance;
/**
 * Never reset, so each download gets a file name of its own, even across tests.
 */
let tracks = 0;
let stopExport = () => {};

/**
 * Opens an export as a screen would and remembers how to close it for the cleanup. `state` reads a
 * fresh snapshot on each call, since an earlier one doesn't show later changes.
 */
function openExport(scope = "account:1") {
  const notices: string[] = [];
  const lyricExport = createLyricVideoExport(scope, (text) => notices.push(text));
  const close = lyricExport.open();
  stopExport = close;
  return { ...lyricExport, close, notices, state: () => lyricExport.snapshot().state };
}

/**
 * Polls with real timers and has no limit of its own: a condition that is never met ends with the
 * test's timeout.
 */
async function until(isReached: () => unknown): Promise<void> {
  while (!isReached()) await new Promise((resolve) => setTimeout(resolve, 1));
}
/**
 * The number counts all requests since the test began. Exactly one listener also means that the
 * previous run has removed its own.
 */
const rendering = (number: number) =>
  until(() => mockRenderer.requests.length === number && mockRenderer.listeners.size === 1);
/**
 * For deletions that the export doesn't let the caller await.
 */
const gone = async (uri: string) => {
  while (await hasContent(uri)) await new Promise((resolve) => setTimeout(resolve, 1));
};

beforeEach(async () => {
  Object.assign(mockRenderer, { requests: [], cancelled: [] });
  mockRenderer.listeners.clear();
  // Written anew because exports move or delete these files.
  await Promise.all([writeText(PICTURE, "picture"), writeText(FINISHED, "x".repeat(5000))]);
  // Videos kept by an earlier test would otherwise still be in the library.
  await storage.removeItem("@sarvo_lyric_videos_v1");
  download = jest.spyOn(mediaDownload, "downloadMediaFile").mockImplementation(async () => {
    const uri = `${cacheFolder}track${(tracks += 1)}.mp3`;
    await writeText(uri, "sound");
    return { uri, extension: "mp3", mimeType: "audio/mpeg", size: 5 };
  });
});
// Closes the export while the spies are still in place. A test may already have closed it, so
// closing twice has to work.
afterEach(() => {
  stopExport();
  jest.restoreAllMocks();
});

test("a track becomes a video in the library, which can be opened, saved and shared later", async () => {
  const made = openExport();
  const run = made.run({ ...job, title: "ليلة: 1/2" });
  // The first run is still going, so a second one is refused instead of queued.
  expect(await made.run(job)).toBe(false);
  await rendering(1);
  // One timed piece with two words reaches the renderer as two display words.
  expect(mockRenderer.requests[0]).toMatchObject({
    imageUri: PICTURE,
    color: "#C7F464",
    words: { length: 2 },
  });
  await until(() => made.state().phase === "exporting");
  // The renderer counts to 100, the state to 1, so 40 becomes 0.4. The failure sent next names
  // another job and must be ignored.
  mockRenderer.send({ jobId: "job1", state: "exporting", progress: 40 });
  mockRenderer.send({ jobId: "other", state: "failed" });
  expect(made.state()).toEqual({ phase: "exporting", progress: 0.4 });
  mockRenderer.send(completed(1));
  expect(await run).toBe(true);

  const [video] = made.snapshot().library;
  // The colon and the slash of the title aren't allowed in file names, so both have become
  // underscores.
  const ready = { phase: "ready", uri: video?.uri, bytes: 5000, title: "ليلة_ 1_2", localSaved: true };
  expect(made.state()).toEqual(ready);
  // The finished file has left the cache; the library's own address is used from here on.
  expect(await hasContent(FINISHED)).toBe(false);
  // Releasing clears the dialog but not the library, so the video can be opened again.
  made.release();
  expect(made.state()).toEqual({ phase: "idle" });
  expect(video && (await made.openSaved(video))).toBe(true);

  const showAlert = jest.spyOn(alert, "showAlert").mockImplementation();
  const save = jest
    .spyOn(mediaSaveShare, "saveMediaToPhone")
    .mockResolvedValue({ saved: true, message: "حُفظ الملف." });
  const saving = made.save();
  expect(made.state().phase).toBe("saving");
  // The second save is refused while the first is running, so the phone gets one copy.
  expect([await made.save(), await saving]).toEqual([false, true]);
  expect(save.mock.calls).toEqual([[video?.uri, "ليلة_ 1_2.mp4"]]);
  const share = jest
    .spyOn(mediaSaveShare, "shareMediaFile")
    .mockRejectedValue(new Error("المشاركة غير متاحة على هذا الجهاز."));
  expect(await made.share()).toBe(false);
  const shared = share.mock.calls[0]?.[0];
  // Sharing uses a copy with a readable name: the title's space becomes an underscore, and digits
  // and eight characters are added.
  expect(shared).toMatch(/\/ليلة__1_2_\d+_[0-9a-z]{8}\.mp4$/);
  expect(await hasContent(shared!)).toBe(true);
  // A failed share returns to the ready video instead of the failed phase, so it can be tried
  // again.
  expect(made.state()).toEqual(ready);
  expect(showAlert.mock.calls).toEqual([
    ["تم الحفظ", "حُفظ الملف."],
    ["تعذر المشاركة", "المشاركة غير متاحة على هذا الجهاز."],
  ]);
});

// An Arabic message is shown as it is and an empty one gets a default. "Token" is on the list of
// technical words, whatever its case. "MediaCodec died" matches none of them, so it is refused as
// a text that isn't for the user.
test.each([
  ["تعذر قراءة الصورة.", "تعذر قراءة الصورة."],
  ["", "تعذر ترميز الفيديو."],
  ["رمز Token غير صالح", "تعذر تصدير الفيديو على الجهاز. جرّب مجددًا من مكتبتك."],
  ["MediaCodec died", "تعذر تصدير الفيديو على الجهاز. جرّب مجددًا من مكتبتك."],
])(
  "a rendering that fails with '%s' says so, and is tried again with the same track",
  async (error, shown) => {
    const made = openExport();
    const run = made.run(job);
    await rendering(1);
    mockRenderer.send({ jobId: "job1", state: "failed", error });
    expect(await run).toBe(false);
    expect([made.state(), made.notices]).toEqual([{ phase: "failed", error: shown }, [shown]]);

    const retry = made.retry();
    await rendering(2);
    mockRenderer.send(completed(2));
    expect(await retry).toBe(true);
    // The retry reuses the downloaded track, and the equal requests show that the same file was
    // sent.
    expect(download).toHaveBeenCalledTimes(1);
    expect(mockRenderer.requests[1]).toEqual(mockRenderer.requests[0]);
  },
);

// A failed run keeps its track for a retry. The kept track belongs to its link, so a job with
// another link must download again.
test("the words of another song get that song's sound", async () => {
  const made = openExport();
  const links = [job.audioUrl, "https://media.example/other.mp3"];
  for (const [index, audioUrl] of links.entries()) {
    const run = made.run({ ...job, audioUrl });
    await rendering(index + 1);
    mockRenderer.send({ jobId: `job${index + 1}`, state: "failed" });
    await run;
  }
  expect(download.mock.calls.map(([link]) => link)).toEqual(links);
  expect(mockRenderer.requests[1]?.audioUri).not.toBe(mockRenderer.requests[0]?.audioUri);
});

test("events that arrive before the job's id aren't lost", async () => {
  const made = openExport();
  // Progress and completion are sent while the start is still pending. The export has to keep them
  // until it knows which id is its own, or the run would never end.
  jest.spyOn(mockRenderer, "startAsync").mockImplementationOnce(async () => {
    mockRenderer.send({ jobId: "early", state: "exporting", progress: 50 });
    mockRenderer.send({ ...completed(1), jobId: "early" });
    return { jobId: "early" };
  });
  expect(await made.run(job)).toBe(true);
});

test("if the words can't be shown, no retry is offered, not even for an earlier song", async () => {
  const made = openExport();
  const run = made.run(job);
  await rendering(1);
  await made.cancel();
  await run;
  // The second job uses another picture, so the deletion awaited at the end can only concern the
  // first job's.
  const otherPicture = `${cacheFolder}other.jpg`;
  // A lone bracket passes the check for missing words but leaves nothing to show, so the run fails
  // before the renderer is asked.
  expect(await made.run({ ...job, imageUri: otherPicture, words: [{ word: "[", startS: 0, endS: 1 }] })).toBe(
    false,
  );
  expect(made.state()).toMatchObject({ phase: "failed", error: expect.stringMatching(/توقيت الكلمات/) });
  // The cancelled first job could have been retried. The new run replaces it, so a retry can't
  // bring back the wrong song.
  expect(made.snapshot().keptJob).toBeNull();
  expect(await made.retry()).toBe(false);
  expect(mockRenderer.requests).toHaveLength(1);
  await gone(PICTURE);
});

// These jobs are turned away before any phase is set: there is a notice, but no dialog opens. One
// timed piece is enough to get past this check, even if it can't be shown.
test.each([
  ["a picture of another app", { imageUri: "content://picture" }],
  ["an unsafe link", { audioUrl: "http://media.example/song.mp3" }],
  ["no words", { words: [] }],
])("a job with %s is refused and changes nothing", async (_, change) => {
  const made = openExport();
  expect(await made.run({ ...job, ...change })).toBe(false);
  expect(made.notices).toEqual(["نتيجة التوقيت أو ملف الأغنية غير متاحين."]);
  expect(made.state()).toEqual({ phase: "idle" });
});

describe("cancelling", () => {
  test("stops the renderer and deletes the track, but doesn't affect a new run", async () => {
    const made = openExport();
    const run = made.run(job);
    await rendering(1);
    await until(() => made.state().phase === "exporting");
    // Keeps the renderer's cancellation pending, so the next run starts while the first is still
    // being stopped.
    let endCancel = () => {};
    jest
      .spyOn(mockRenderer, "cancelAsync")
      .mockReturnValueOnce(new Promise((resolve) => (endCancel = resolve)));
    const cancel = made.cancel();
    // The state changes at once, without waiting for the renderer.
    expect(made.state()).toEqual({ phase: "cancelled" });
    expect(await run).toBe(false);

    const next = made.run(job);
    await rendering(2);
    endCancel();
    await cancel;
    const [first, second] = mockRenderer.requests.map(({ audioUri }) => audioUri);
    // The late end of the first cancellation may delete its own track, but not the one that the
    // second run is using.
    expect([await hasContent(first ?? ""), await hasContent(second ?? "")]).toEqual([false, true]);
    mockRenderer.send(completed(2));
    expect(await next).toBe(true);
  });

  test("also ends a job that has no id yet", async () => {
    const made = openExport();
    let start = (_: { jobId: string }) => {};
    const starting = jest
      .spyOn(mockRenderer, "startAsync")
      .mockReturnValueOnce(new Promise((resolve) => (start = resolve)));
    const run = made.run(job);
    // The replaced start doesn't store a request, so the test waits for the spy's call instead.
    await until(() => starting.mock.calls.length);
    await made.cancel();
    expect(await run).toBe(false);
    // The id arrives after the run has ended. The renderer's job must still be cancelled, and the
    // state must not change again.
    start({ jobId: "late" });
    await until(() => mockRenderer.cancelled.length);
    expect(mockRenderer.cancelled).toEqual(["late"]);
    expect(made.state()).toEqual({ phase: "cancelled" });
  });
});

test("a video that can't be added to the library is shown with a warning until it is closed", async () => {
  const made = openExport();
  // The video is finished, but its entry in the library can't be stored.
  jest.spyOn(storage, "setItem").mockRejectedValue(new Error("full"));
  const run = made.run(job);
  await rendering(1);
  mockRenderer.send(completed(1));
  expect(await run).toBe(true);
  // The run still counts as a success and shows the file where the renderer left it. The job has
  // no title, so the default is used.
  expect(made.state()).toMatchObject({ phase: "ready", uri: FINISHED, title: "Sarvo", localSaved: false });
  expect(made.notices).toEqual(["تعذر الحفظ المحلي. احفظ الفيديو في هاتفك قبل الإغلاق."]);
  made.release();
  expect(made.notices.at(-1)).toBe("");
  // Nothing in the library refers to the file, so releasing it also deletes it.
  await gone(FINISHED);
});

test("leaving the screen ends the rendering and deletes its files", async () => {
  const made = openExport();
  const run = made.run(job);
  await rendering(1);
  await until(() => made.state().phase === "exporting");
  // Closing differs from cancelling: the state becomes idle, and the ended run leaves no notice
  // for a screen that is gone.
  made.close();
  expect(await run).toBe(false);
  expect(mockRenderer.cancelled).toEqual(["job1"]);
  expect(mockRenderer.listeners.size).toBe(0);
  expect([made.state(), made.notices]).toEqual([{ phase: "idle" }, []]);
  // The picture and the track are deleted after `close` has returned, so both have to be awaited.
  await Promise.all([gone(PICTURE), gone(mockRenderer.requests[0]?.audioUri ?? "")]);
});

test("opening a saved video whose file is missing shows a notice", async () => {
  const made = openExport();
  const run = made.run(job);
  await rendering(1);
  mockRenderer.send(completed(1));
  await run;
  const [video] = made.snapshot().library;
  made.release();
  if (!video) throw new Error("nothing was kept");
  // An empty file counts as missing.
  await writeText(video.uri, "");
  // The notice is cleared by a timer, which the test can then run at once. The listed functions
  // stay real, so pending promises and file work can still proceed.
  jest.useFakeTimers({ doNotFake: ["setImmediate", "nextTick", "queueMicrotask"] });
  expect(await made.openSaved(video)).toBe(false);
  expect(made.notices).toEqual(["هذا الفيديو لم يعد موجودًا في الهاتف."]);
  jest.runAllTimers();
  jest.useRealTimers();
  expect(made.notices.at(-1)).toBe("");
  expect(made.state()).toEqual({ phase: "idle" });
});

test("a library that can't be read isn't shown as empty", async () => {
  // Only the first read fails, the one that opening the export starts by itself.
  jest.spyOn(storage, "getItem").mockRejectedValueOnce(new Error("busy"));
  const { snapshot, refreshLibrary } = openExport();
  // Until that read ends the library is neither empty nor known, and after the failure the status
  // says so. Reading again succeeds, and only then does the empty list mean that there are no
  // videos.
  expect(snapshot().libraryStatus).toBe("loading");
  await until(() => snapshot().libraryStatus === "failed");
  await refreshLibrary();
  expect(snapshot()).toMatchObject({ library: [], libraryStatus: "known" });
});
