/*
 * Checks the phone's audio player against a mock of the native one. Each `replace` creates a
 * `MockPlayer`, which adds itself to `MockPlayer.all`; a test takes the newest from the end of
 * that list and sends it status events through `tell`. The list is shared and isn't emptied
 * between tests, so the test that compares the whole list has to run first.
 */
import type { AudioStatus } from "expo-audio";

type Listener = (status: Partial<AudioStatus>) => void;

/** What expo-audio's Android code does: a sound plays until it is paused, and uses memory until it is released. */
class MockPlayer {
  static all: MockPlayer[] = [];
  playing = false;
  isReleased = false;
  /**
   * Replaced by the listener that the player under test adds. Until then, an event goes nowhere.
   */
  tell: Listener = () => {};
  constructor() {
    MockPlayer.all.push(this);
  }
  addListener(_event: string, listener: Listener) {
    this.tell = listener;
    return { remove: () => undefined };
  }
  play() {
    this.playing = true;
  }
  pause() {
    // This makes the order of the cleanup count: a pause after the native release fails the test.
    if (this.isReleased) throw new Error("The player was released.");
    this.playing = false;
  }
  remove() {}
  release() {
    this.isReleased = true;
  }
}

// Jest lifts this call above the class. That works because the class is only read when a player is
// created.
jest.mock("expo-audio", () => ({ createAudioPlayer: () => new MockPlayer() }));

// The phone's version. Without the file extension, tests get the browser's.
const { createAudioPlayer } = jest.requireActual<typeof import("./audio")>("./audio.ts");

test("another sound replaces the first one, which is silent and freed", async () => {
  const player = createAudioPlayer();
  await player.replace("first");
  player.play();
  await player.replace("second");
  player.play();
  expect(MockPlayer.all.map(({ playing, isReleased }) => [playing, isReleased])).toEqual([
    [false, true],
    [true, false],
  ]);
  player.release();
  // The second release must do nothing, since another pause of the released player would throw.
  player.release();
  expect(MockPlayer.all[1]).toMatchObject({ playing: false, isReleased: true });
});

test("a paused sound stays silent when Android resumes what was playing before a call or another app", async () => {
  const player = createAudioPlayer();
  await player.replace("advert");
  player.play();
  const native = MockPlayer.all.at(-1)!;
  const resume = () => {
    native.play();
    native.tell({ playing: true });
  };
  // Nobody has paused yet, so this resumption must be left alone.
  resume();
  expect(native.playing).toBe(true);
  player.pause();
  // This time the event says `playing` after a pause, so the player has to pause the native one
  // again.
  resume();
  expect(native.playing).toBe(false);
});

test("a sound that is paused while it loads is shown as paused until it is resumed, without an event", async () => {
  const player = createAudioPlayer();
  await player.replace("song");
  player.play();
  const native = MockPlayer.all.at(-1)!;
  // Android also calls a sound "playing" that has run out of data and will go on by itself.
  const tellLoading = () => native.tell({ playing: true, isBuffering: true });
  tellLoading();
  player.pause();
  expect(player.snapshot().playing).toBe(false);
  tellLoading();
  expect(player.snapshot().playing).toBe(false);
  player.play();
  expect(player.snapshot().playing).toBe(true);
});

test("an error stays until another sound is loaded, although Android names it only once", async () => {
  const player = createAudioPlayer();
  await player.replace("broken");
  const native = MockPlayer.all.at(-1);
  native?.tell({ error: "Source error" });
  native?.tell({ error: null });
  expect(player.snapshot().error).toBe("Source error");
  await player.replace("good");
  expect(player.snapshot().error).toBe("");
});
