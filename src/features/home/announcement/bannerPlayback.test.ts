/*
 * Tests the playback logic without a real video, through a fake player that logs its calls and
 * lets a test send status and time reports. Each test starts a playback, plays the part of the
 * player and the download, and then compares the log and the snapshot. Time is faked, so limits of
 * several seconds are checked to the millisecond. Promises still need a turn to settle, which is
 * why steps that load a source are followed by settle.
 */
import type { VideoPlayer, VideoStatus } from "../../../platform/video";
import { createBannerPlayback } from "./bannerPlayback";

const LOCAL = "file:///cache/advert.webm";
const REMOTE = "https://cdn.example/advert.webm";

/**
 * Advances the clock by nothing, but lets waiting promise callbacks run.
 */
const settle = () => jest.advanceTimersByTimeAsync(0);

/** A playback with a player that does nothing but record its calls. */
async function start({ uri = LOCAL, remote = REMOTE, duration = 6, isPrepared = true } = {}) {
  // One log for sources and commands alike, so a test can check their order by looking at the end
  // of it.
  const calls: string[] = [];
  let sendStatus: (status: VideoStatus) => void = () => undefined;
  let sendTime: (time: number) => void = () => undefined;
  const player: VideoPlayer = {
    replace: async (source) => void calls.push(source),
    play: () => calls.push("play"),
    pause: () => calls.push("pause"),
    seek: (time) => calls.push(`seek ${time}`),
    duration: () => duration,
    onStatus: (listener) => {
      sendStatus = listener;
      return () => undefined;
    },
    onTime: (listener) => {
      sendTime = listener;
      return () => undefined;
    },
    release: () => calls.push("release"),
  };
  const fetchVideo = jest.fn(async () => uri);
  const playback = createBannerPlayback(player, remote, fetchVideo);
  const stop = playback.start();
  // Without this, the playback is like one with a poster: nothing is fetched before the first
  // press.
  if (isPrepared) playback.prepare();
  await settle();
  // sendStatus is handed over as it is now, so the playback must have registered its status
  // listener by this point. time looks its listener up at each call instead.
  return {
    playback,
    player,
    stop,
    calls,
    fetchVideo,
    status: sendStatus,
    time: (at: number) => sendTime(at),
  };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

// Long videos and those of unknown length, reported as 0, use 1.5 seconds. A video of one second
// has no such frame, so an earlier one is expected.
test.each([
  [6, 1.5],
  [1, 0.95],
  [0, 1.5],
])("the preview of a video of %d seconds is the frame at %d", async (duration, at) => {
  const { playback, calls, status } = await start({ duration });
  status("readyToPlay");
  expect(calls.slice(-2)).toEqual([`seek ${at}`, "pause"]);
  // Seeking alone doesn't count as a picture. The preview begins when the view reports its first
  // frame.
  expect(playback.snapshot().picture).toBe("none");
  playback.noteFirstFrame();
  expect(playback.snapshot()).toMatchObject({ picture: "preview", isPlaying: false });
});

test("the first press plays from the beginning, later ones continue where the video was paused", async () => {
  const { playback, calls, status, time } = await start();
  playback.togglePlayback();
  // The press comes before the player is ready, so it is remembered and not passed on yet.
  expect(calls).not.toContain("play");
  status("readyToPlay");
  // A report of 0.1 seconds isn't enough to count as a moving picture, one of 0.2 is.
  time(0.1);
  expect(playback.snapshot()).toMatchObject({ picture: "none", isPlaying: true });
  time(0.2);
  expect(playback.snapshot().picture).toBe("video");

  playback.togglePlayback();
  playback.togglePlayback();
  // The one seek belongs to the first press. Pausing and playing again must not add another, or
  // the video would start over.
  expect(calls.filter((step) => step.startsWith("seek"))).toEqual(["seek 0"]);
  expect(calls.slice(-2)).toEqual(["pause", "play"]);
  expect(playback.snapshot()).toMatchObject({ picture: "video", isPlaying: true });
});

test("a video with a poster is downloaded once, at the first press, however long it takes", async () => {
  const { playback, calls, fetchVideo, status, time } = await start({ isPrepared: false });
  expect(fetchVideo).not.toHaveBeenCalled();
  // A promise runs its executor at once, so arrive is the real resolver before the press below.
  let arrive = (_uri: string) => {};
  fetchVideo.mockReturnValue(new Promise((resolve) => (arrive = resolve)));
  playback.togglePlayback();
  // Ten minutes pass without a failure, so the limits for a stalled source must not run during the
  // download.
  await jest.advanceTimersByTimeAsync(600_000);
  expect(playback.snapshot()).toMatchObject({ isPlaying: true, hasFailed: false });
  expect(calls).not.toContain(LOCAL);

  // Pausing and pressing again during the download must leave the wish to play in place and share
  // the running download.
  playback.togglePlayback();
  playback.togglePlayback();
  arrive(LOCAL);
  await settle();
  status("readyToPlay");
  time(0.2);
  expect(calls.slice(-2)).toEqual(["play", "play"]);
  expect(playback.snapshot().picture).toBe("video");
  expect(fetchVideo).toHaveBeenCalledTimes(1);
});

test("if the copy stalls, the remote address is played, and if that stalls, too, the video has failed until the next press", async () => {
  const { playback, calls, fetchVideo, status, time } = await start();
  playback.togglePlayback();
  // No status is sent, so the copy counts as stalled after exactly 7,000 ms: nothing happens at
  // 6,999, and one more brings the remote address.
  await jest.advanceTimersByTimeAsync(6_999);
  expect(calls).not.toContain(REMOTE);
  await jest.advanceTimersByTimeAsync(1);
  expect(calls.slice(-2)).toEqual([REMOTE, "play"]);

  // The remote address gets 25,000 ms of its own, counted from the switch.
  await jest.advanceTimersByTimeAsync(24_999);
  expect(playback.snapshot()).toMatchObject({ hasFailed: false, isPlaying: true });
  await jest.advanceTimersByTimeAsync(1);
  expect(playback.snapshot()).toMatchObject({ hasFailed: true, isPlaying: false });

  playback.togglePlayback();
  expect(playback.snapshot()).toMatchObject({ hasFailed: false, isPlaying: true });
  await settle();
  // The first fetch came from prepare, the second from the press after the failure. The new
  // attempt begins with the local copy again, not with the remote address.
  expect(fetchVideo).toHaveBeenCalledTimes(2);
  expect(calls.slice(-2)).toEqual([LOCAL, "play"]);
  status("readyToPlay");
  time(0.2);
  expect(playback.snapshot().picture).toBe("video");
});

test("an error of the player is a failure, except while a source is being replaced", async () => {
  const { playback, player, calls, status } = await start();
  // Reports an error in the middle of the replacement. It must not be taken for a failure of the
  // new source, so the remote address is tried once and the video hasn't failed.
  player.replace = async (source) => {
    calls.push(source);
    status("error");
  };
  status("error");
  await settle();
  expect(calls.filter((step) => step === REMOTE)).toHaveLength(1);
  expect(playback.snapshot().hasFailed).toBe(false);

  // Here the fetched address is already the remote one. There is nothing left to fall back to, so
  // a single error is final.
  const broken = await start({ uri: REMOTE });
  broken.status("error");
  expect(broken.playback.snapshot().hasFailed).toBe(true);
});

test("an unmounted video stops at once, and releases its player after the last source was loaded", async () => {
  const { playback, player, stop, calls, status } = await start();
  playback.togglePlayback();
  let finish = () => {};
  // Keeps the next replacement open. The error below then sends the playback to the remote
  // address, where it waits until finish is called.
  player.replace = () => new Promise((resolve) => (finish = resolve));
  status("error");
  await settle();
  stop();
  expect(calls.at(-1)).toBe("pause");
  await settle();
  // The player is still busy with a source, so it is paused but not yet released.
  expect(calls).not.toContain("release");
  finish();
  // A further minute shows that no leftover timer adds a call after the release.
  await jest.advanceTimersByTimeAsync(60_000);
  expect(calls.slice(-2)).toEqual(["pause", "release"]);
});
