/*
 * Drives the playback through a scripted player, a stubbed download and fake timers. A test
 * presses play with `togglePlayback`, then acts as the device by sending status changes through
 * `tell`, which reach the playback through its subscription. The results are read from three
 * places: the playback's phase, the player's own status and `sources`, the ordered list of
 * addresses that were loaded. Time moves only when a test advances it, so the wait of eight
 * seconds before a fallback costs nothing.
 */
import * as mediaDownload from "../../../../files/mediaDownload";
import { createStore } from "../../../../lib/store";
import { SILENT, type AudioPlayer, type AudioStatus } from "../../../../platform/audioTypes";
import { cacheFolder, deleteFile, writeText } from "../../../../platform/files";
import { createAudioPlayback } from "./audioPlayback";

const LINK = "https://media.example/a.mp3";
const COPY = `${cacheFolder}a.mp3`;
const LOADED = { isLoaded: true, isBuffering: false, playing: true, duration: 30 };

/** A player that the test controls. */
function openPlayback() {
  const status = createStore<AudioStatus>(SILENT);
  const sources: string[] = [];
  const player: AudioPlayer = {
    ...status,
    // Like a real load, this only begins here: the status stays buffering until a test sends
    // `LOADED` or an error.
    async replace(uri) {
      sources.push(uri);
      status.update({ ...SILENT, isBuffering: true });
    },
    play: () => status.update({ playing: true }),
    pause: () => status.update({ playing: false }),
    seek: async (currentTime) => status.update({ currentTime }),
    release: () => status.update(SILENT),
  };
  const playback = createAudioPlayback(player);
  // `open()` subscribes to the player; without it `tell` would change the status but never the
  // phase. `snapshot` is the playback's and `status` the player's.
  return { ...playback, close: playback.open(), sources, tell: status.update, status: status.snapshot };
}

const flush = () => jest.advanceTimersByTimeAsync(0);
let download: jest.SpyInstance;

beforeEach(async () => {
  // A real file is needed, because a kept copy is checked for content before it plays. It is
  // written anew each time, as one test deletes it.
  await writeText(COPY, "sound");
  jest.useFakeTimers({ doNotFake: ["setImmediate", "queueMicrotask"] });
  download = jest
    .spyOn(mediaDownload, "downloadMediaFile")
    .mockResolvedValue({ uri: COPY, extension: "mp3", mimeType: "audio/mpeg", size: 5 });
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test("a stream that loads in time plays, pauses, resumes and restarts after its end", async () => {
  const playback = openPlayback();
  // The spaces are trimmed, so the later presses with "a" count as presses on the same result.
  await playback.togglePlayback(" a ", LINK);
  expect(playback.snapshot()).toMatchObject({ activePlaybackKey: "a", playbackPhase: "remote_loading" });
  playback.tell(LOADED);
  expect(playback.snapshot().playbackPhase).toBe("playing");

  await playback.togglePlayback("a", LINK);
  expect(playback.snapshot().playbackPhase).toBe("paused");
  // Later events of the stream must not start the sound again.
  playback.tell({ isBuffering: true });
  // Far beyond the 8000 ms of patience: buffering while paused must not have started the timer
  // that leads to a download.
  await jest.advanceTimersByTimeAsync(60_000);
  // Position 30 of 30 is within 0.25 s of the end, so the next press seeks to 0 before it plays.
  playback.tell({ isBuffering: false, currentTime: 30 });
  await playback.togglePlayback("a", LINK);
  expect(playback.status()).toMatchObject({ playing: true, currentTime: 0 });
  // 99 is cut to the duration, 30. NaN is ignored and leaves the position there.
  await playback.seekTo(99);
  await playback.seekTo(NaN);
  expect(playback.status().currentTime).toBe(30);
  expect(playback.sources).toEqual([LINK]);
  expect(download).not.toHaveBeenCalled();
});

test.each([
  ["never loads", async () => undefined],
  ["stalls", async ({ tell }) => (tell(LOADED), tell({ isBuffering: true, isLoaded: false }))],
  ["fails", async ({ tell }) => tell({ error: "Source error" })],
] satisfies [string, (playback: ReturnType<typeof openPlayback>) => Promise<unknown>][])(
  "a stream that %s is replaced by a downloaded copy, once",
  async (_, goWrong) => {
    const playback = openPlayback();
    await playback.togglePlayback("a", { streamUrl: LINK, downloadUrl: `${LINK}?download` });
    await goWrong(playback);
    // The first two cases need the full wait: one from the start of loading, the other from the
    // new buffering, as `LOADED` had cleared the first timer. An error falls back at once.
    await jest.advanceTimersByTimeAsync(8000);
    expect(download.mock.calls).toMatchObject([[`${LINK}?download`, { category: "ai-audio" }]]);
    expect(playback.snapshot().playbackPhase).toBe("local_loading");
    expect(playback.sources).toEqual([LINK, COPY]);
    expect(playback.copyOf("a")).toBe(COPY);

    // The copy is already local, so there is nothing left to fall back to and the error is shown.
    playback.tell({ error: "Source error" });
    expect(playback.snapshot()).toMatchObject({
      playbackPhase: "error",
      playbackError: expect.stringMatching(/هذا الجهاز/),
    });
    // After an error a press starts a new attempt, which finds the kept copy before it tries the
    // link.
    await playback.togglePlayback("a", LINK);
    expect(playback.sources.at(-1)).toBe(COPY);
    expect(download).toHaveBeenCalledTimes(1);
  },
);

test("if a song's copy was deleted from the phone, the song plays from its link", async () => {
  const playback = openPlayback();
  await playback.togglePlayback("a", LINK);
  await jest.advanceTimersByTimeAsync(8000);
  expect(playback.sources).toEqual([LINK, COPY]);
  // The copy is still loading, so this press stops it and clears the key. The next press is
  // therefore a fresh start.
  await playback.togglePlayback("a", LINK);

  await deleteFile(COPY);
  await playback.togglePlayback("a", LINK);
  expect(playback.sources).toEqual([LINK, COPY, LINK]);
});

test("a press during loading stops everything, and later events are ignored", async () => {
  const playback = openPlayback();
  let finish = () => {};
  const links = new Promise<{ streamUrl: string }>((resolve) => {
    finish = () => resolve({ streamUrl: LINK });
  });
  const start = playback.togglePlayback("a", { url: "old", resolveSource: () => links });
  // Brings the first press to the point where it waits for its links.
  await flush();
  await playback.togglePlayback("a", LINK);
  // The links arrive after the stop. The first press sees that its attempt is no longer the
  // current one and loads nothing.
  finish();
  await start;
  expect(playback.snapshot()).toMatchObject({ activePlaybackKey: "", playbackPhase: "idle" });
  expect(playback.sources).toEqual([]);
});

test("a renewed link must be safe, too", async () => {
  const playback = openPlayback();
  // The renewed address takes the place of the https link that was given, so it is the one that
  // must be accepted.
  const resolveSource = async () => ({ streamUrl: "http://media.example/a.mp3" });
  await playback.togglePlayback("a", { url: LINK, resolveSource });
  expect(playback.snapshot()).toMatchObject({ playbackPhase: "error", playbackError: "تسجيل غير متاح." });
});
