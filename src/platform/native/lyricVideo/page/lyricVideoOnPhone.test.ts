/*
 * Runs the phone's SarvoLyricVideo through the real videoPages and servePageOrders, with only the
 * renderer and the file pieces replaced. A subscription to videoPages plays the part of the phone:
 * for every new page number it starts servePageOrders over a bridge that turns values into JSON
 * and back. What the module reports is gathered in one shared array, on which the tests wait and
 * which they compare. A test that makes a second video must empty that array first.
 */
import { base64ToBytes, bytesToBase64 } from "../../../../lib/base64";
import { cacheFolder, readText, writeText } from "../../../files";
import { readFile, writeFile } from "../../../web/fileStore";
import type * as renderer from "../renderer";
import type { PageBridge } from "./pageBridge";
import { videoPages } from "./videoPages";
import { servePageOrders } from "./servePageOrders";

/** Stand-in for the renderer, which needs a real browser. Its "video" is made of the picture, the song and the words. */
const mockRenderer = {
  probePicture: jest.fn<ReturnType<typeof renderer.probePicture>, [Blob]>(),
  drawStyle: jest.fn(async (picture: Blob, _: renderer.LyricLook, sampleText: string) => ({
    background: picture,
    words: new Blob([sampleText]),
  })),
  makeVideo: jest.fn(
    async ({ picture, sound, words }: renderer.LyricVideo, { onProgress, output }: renderer.VideoRun) => {
      // The first eight bytes are written twice, empty now and filled at the end, so the file also
      // gets a write at an earlier position. With the four bytes of "song", the video has 8 + 4 =
      // 12 bytes.
      await output.write(new Uint8Array(8), 0);
      onProgress(0.5);
      await output.write(await sound.read(0, sound.size), 8);
      await output.write(new TextEncoder().encode(`${picture.size} ${words.length}`.padEnd(8)), 0);
    },
  ),
};
// Jest moves this call above the imports, before mockRenderer has a value. The small functions
// look it up only when they are called, and Jest accepts the outside variable because its name
// begins with "mock".
jest.mock("../renderer", () => ({
  probePicture: (picture: Blob) => mockRenderer.probePicture(picture),
  drawStyle: (picture: Blob, design: renderer.LyricLook, sampleText: string) =>
    mockRenderer.drawStyle(picture, design, sampleText),
  makeVideo: (wanted: renderer.LyricVideo, running: renderer.VideoRun) =>
    mockRenderer.makeVideo(wanted, running),
}));

/** Replaces filePieces.ts, which needs a phone, by the browser's files. */
const mockPieces = {
  async read(uri: string, start: number, end: number) {
    return bytesToBase64(new Uint8Array(await (await readFile(uri)).slice(start, end).arrayBuffer()));
  },
  write: jest.fn(async (uri: string, base64: string, position: number) => {
    // Before the first write there is no file, which counts as an empty one.
    const [piece, video] = [base64ToBytes(base64), await readFile(uri).catch(() => new Blob())];
    // Keeps the bytes on both sides of the piece. Eight bytes written at 0 into a file of 12 leave
    // the last four as they were.
    await writeFile(uri, new Blob([video.slice(0, position), piece, video.slice(position + piece.length)]));
  }),
};
jest.mock("./filePieces", () => ({
  readFilePiece: (uri: string, start: number, end: number) => mockPieces.read(uri, start, end),
  writeFilePiece: (uri: string, base64: string, position: number) => mockPieces.write(uri, base64, position),
}));

// The phone's version. Without the file extension, tests get the browser's.
const { SarvoLyricVideo } =
  jest.requireActual<typeof import("../../SarvoLyricVideo")>("../../SarvoLyricVideo.ts");

const PICTURE = `${cacheFolder}picture.jpg`;
const SONG = `${cacheFolder}song.mp3`;
/** Longer than one piece. */
const LONG = "picture".repeat(100_000);
const look = {
  color: "#C7F464",
  placement: "auto",
  font: "modern",
  size: "medium",
  effect: "karaoke",
  backdrop: "soft",
  watermark: true,
};
const video = {
  ...look,
  imageUri: PICTURE,
  audioUri: SONG,
  words: [{ word: "يا", startS: 0, endS: 1, lineEnd: true }],
};

/** Passes all values as JSON, like the messages between the page and the app on a phone. */
const asMessages = (bridge: PageBridge) =>
  Object.fromEntries(
    Object.entries(bridge).map(([name, action]) => [
      name,
      async (...values: unknown[]) => {
        const sent = JSON.stringify(values);
        // A full piece of 600,000 bytes is 800,000 characters in Base64, so the other values still
        // fit.
        expect(sent.length).toBeLessThan(1_000_000);
        const answer = JSON.stringify(await action(...JSON.parse(sent)));
        expect((answer ?? "").length).toBeLessThan(1_000_000);
        // An action without a result gives undefined, which JSON.parse would refuse, so it is
        // returned as it is.
        return answer && JSON.parse(answer);
      },
    ]),
  ) as unknown as PageBridge;

const events: Record<string, unknown>[] = [];
let openedPages: number[] = [];
let stopOpening = () => {};

const until = async (isReached: () => unknown) => {
  while (!isReached()) await new Promise((resolve) => setTimeout(resolve, 1));
};
/**
 * One event of an earlier video is enough to end the wait at once, so `events` must be empty
 * before a video starts.
 */
const ended = () => until(() => events.some(({ state }) => state !== "exporting"));

beforeAll(() => {
  SarvoLyricVideo.addListener("onLyricVideo", (event) => events.push(event as Record<string, unknown>));
});
beforeEach(async () => {
  await Promise.all([writeText(PICTURE, "picture"), writeText(SONG, "song")]);
  events.length = 0;
  openedPages = [];
  stopOpening = videoPages.subscribe(() => {
    const { page } = videoPages.snapshot();
    // The store also reports that a page has closed, as number 0. A number that was seen before
    // must not get a second loop.
    if (!page || openedPages.includes(page)) return;
    openedPages.push(page);
    void servePageOrders(asMessages(videoPages.bridgeOf(page)));
  });
});
afterEach(() => {
  videoPages.closePage();
  stopOpening();
  jest.useRealTimers();
});

test("picture, song and video are passed to and from the page in pieces, and one page draws several previews", async () => {
  // These 700,000 bytes cross the bridge as a piece of 600,000 and one of 100,000.
  await writeText(PICTURE, LONG);
  mockRenderer.probePicture.mockResolvedValue({ canEncode: true, width: 720, height: 1280 });
  expect(await SarvoLyricVideo.previewImageAsync({ imageUri: PICTURE })).toMatchObject({ width: 720 });
  const layers = await SarvoLyricVideo.previewStyleAsync({ ...look, imageUri: PICTURE, sampleText: "صباح" });
  expect(await readText(layers.wordsUri)).toBe("صباح");
  expect(await readText(layers.backgroundUri)).toBe(LONG);

  const { jobId } = await SarvoLyricVideo.startAsync(video);
  await ended();
  const uri = String(events.at(-1)?.uri);
  expect(events).toEqual([
    { jobId, state: "exporting", progress: 50 },
    { jobId, state: "completed", uri, bytes: 12 },
  ]);
  // The size of the picture and the count of one word make "700000 1", which is exactly eight
  // characters, so no padding comes before the song.
  expect(await readText(uri)).toBe("700000 1song");
  // The pause after a preview keeps the page open, and each following order stops the timer that
  // would close it.
  expect(openedPages).toHaveLength(1);
  // After a video the page closes without a pause, but still by a timer, so it may be open for a
  // moment longer.
  await until(() => videoPages.snapshot().page === 0);
});

test("a video starts again if its page is closed or reloaded, and fails after three attempts", async () => {
  // The first attempt leaves 100 bytes behind and loses its page. The final size of 12 shows that
  // they were deleted before the next attempt.
  mockRenderer.makeVideo
    .mockImplementationOnce(async (_, { output }) => {
      await output.write(new Uint8Array(100), 0);
      videoPages.closePage();
    })
    .mockImplementationOnce(async () => {
      // A second loop with the same page number acts as a reloaded page. By asking for an order,
      // it makes videoPages reject the one that was taken. The old loop never answers, and the
      // third attempt uses the usual mock.
      void servePageOrders(asMessages(videoPages.bridgeOf(videoPages.snapshot().page)));
      await new Promise(() => {});
    });
  await SarvoLyricVideo.startAsync(video);
  await ended();
  expect(events.at(-1)).toMatchObject({ state: "completed", bytes: 12 });

  events.length = 0;
  for (let page = 0; page < 3; page += 1) {
    mockRenderer.makeVideo.mockRejectedValueOnce(new Error("Codec reclaimed"));
  }
  const { jobId } = await SarvoLyricVideo.startAsync(video);
  await ended();
  // The renderer's own message is not passed on: the error in the event is empty.
  expect(events).toEqual([{ jobId, state: "failed", error: "" }]);
});

test("a video fails at once if the phone's storage is full", async () => {
  mockPieces.write.mockRejectedValueOnce(new Error("ENOSPC"));
  // Forgets the calls of earlier tests but keeps the implementation, so that the count below is
  // only about this video.
  mockRenderer.makeVideo.mockClear();
  await SarvoLyricVideo.startAsync(video);
  await ended();
  expect(events).toMatchObject([{ state: "failed", error: expect.stringContaining("احذف من الهاتف") }]);
  expect(mockRenderer.makeVideo).toHaveBeenCalledTimes(1);
});

test("cancelling a video doesn't affect the next one", async () => {
  // This video never ends by itself, so only the cancelling can end it.
  mockRenderer.makeVideo.mockClear().mockReturnValueOnce(new Promise(() => {}));
  const { jobId } = await SarvoLyricVideo.startAsync(video);
  // Waits until the page has taken the order, so that a running video is cancelled and not a
  // waiting one.
  await until(() => mockRenderer.makeVideo.mock.calls.length);
  expect(await SarvoLyricVideo.cancelAsync(jobId)).toEqual({ cancelled: true });
  await ended();
  expect(events).toEqual([{ jobId, state: "cancelled" }]);
  expect(await SarvoLyricVideo.cancelAsync(jobId)).toEqual({ cancelled: false });

  events.length = 0;
  // Cancelling has closed the page, so this video gets a new one.
  await SarvoLyricVideo.startAsync(video);
  await ended();
  expect(events.at(-1)).toMatchObject({ state: "completed" });
});

test("if a phone doesn't reply in time, it counts as unable to make a video of the picture", async () => {
  // Without the subscription nothing serves the page, so the order is never taken.
  stopOpening();
  // These three stay real, so that work which depends on them goes on while the clock is moved by
  // hand.
  jest.useFakeTimers({ doNotFake: ["setImmediate", "nextTick", "queueMicrotask"] });
  const probe = SarvoLyricVideo.previewImageAsync({ imageUri: PICTURE });
  // The asynchronous version also lets promises settle between timers, which the probe needs to
  // get as far as its own timer.
  await jest.advanceTimersByTimeAsync(30_000);
  expect(await probe).toEqual({ canEncode: false, width: 0, height: 0 });
  expect(videoPages.snapshot().page).toBe(0);
});
