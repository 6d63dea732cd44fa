/*
 * Runs the renderer wrapper against fake native modules. A Jest module registry reset gives each
 * load a fresh lookup cache, so one case's result can't leak into the next. The cases cover a
 * lookup that finds nothing, one that throws, and a module with only some of the methods.
 */
import * as nativeModules from "../../../platform/nativeModules";
import { LYRIC_VIDEO_DEFAULTS } from "./videoOptions";

const style = { ...LYRIC_VIDEO_DEFAULTS, sampleText: "" };
const request = { ...LYRIC_VIDEO_DEFAULTS, audioUri: "file:///a.mp3", words: [] };

/** The module is looked up only once, so every case loads it again. */
function loadRenderer(find: () => object | null) {
  const getNativeModule = jest.fn(find);
  jest.resetModules();
  // Only the lookup is replaced; event subscription keeps its real code. The mock must be
  // registered before the renderer is loaded, because the renderer binds its imports at load time.
  jest.doMock("../../../platform/nativeModules", () => ({ ...nativeModules, getNativeModule }));
  return { getNativeModule, renderer: jest.requireActual<typeof import("./renderer")>("./renderer") };
}

test.each([
  ["missing", () => null],
  [
    "broken",
    () => {
      throw new Error("linking");
    },
  ],
])("with a %s renderer, every function says so, and it isn't looked up again", async (_, find) => {
  const { renderer, getNativeModule } = loadRenderer(find);
  expect(renderer.lyricVideoAvailable()).toBe(false);
  await expect(renderer.previewLyricImageAsync("file:///a.jpg")).rejects.toThrow(/مقاسات الصور/);
  await expect(renderer.previewLyricStyleAsync(style)).rejects.toThrow(/المعاينة الدقيقة/);
  await expect(renderer.startLyricVideoAsync(request)).rejects.toThrow(/إصدار أندرويد أحدث/);
  expect(await renderer.cancelLyricVideoAsync("job")).toEqual({ cancelled: false });
  renderer.observeLyricVideo(jest.fn()).remove();
  // Six functions ran, but one lookup was made: the cache wraps its result in an object, so even a
  // null module counts as looked up.
  expect(getNativeModule).toHaveBeenCalledTimes(1);
});

test("an older renderer only lacks some methods; a job is cancelled by its id", async () => {
  const previewImageAsync = jest.fn(async () => ({ canEncode: true, width: 9, height: 16 }));
  const cancelAsync = jest.fn(async () => ({ cancelled: true }));
  const { renderer } = loadRenderer(() => ({ previewImageAsync, cancelAsync }));
  expect(renderer.lyricVideoAvailable()).toBe(true);
  expect(await renderer.previewLyricImageAsync("file:///a.jpg")).toMatchObject({ width: 9 });
  expect(previewImageAsync).toHaveBeenCalledWith({ imageUri: "file:///a.jpg" });
  await renderer.cancelLyricVideoAsync("job");
  expect(cancelAsync).toHaveBeenCalledWith("job");
  // The fake has no such method, so the optional call gives undefined and the refusal takes over.
  await expect(renderer.previewLyricStyleAsync(style)).rejects.toThrow(/المعاينة الدقيقة/);
});
