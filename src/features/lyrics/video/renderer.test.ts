import * as nativeModules from "../../../platform/nativeModules";
import { LYRIC_VIDEO_DEFAULTS } from "./videoOptions";

const style = { ...LYRIC_VIDEO_DEFAULTS, sampleText: "" };
const request = { ...LYRIC_VIDEO_DEFAULTS, audioUri: "file:///a.mp3", words: [] };

/** The module is looked up once a run, so every case starts anew. */
function loadRenderer(find: () => object | null) {
  const getNativeModule = jest.fn(find);
  jest.resetModules();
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
])("a renderer that is %s stays so, and everything says it", async (_, find) => {
  const { renderer, getNativeModule } = loadRenderer(find);
  expect(renderer.lyricVideoAvailable()).toBe(false);
  await expect(renderer.previewLyricImageAsync("file:///a.jpg")).rejects.toThrow(/مقاسات الصور/);
  await expect(renderer.previewLyricStyleAsync(style)).rejects.toThrow(/المعاينة الدقيقة/);
  await expect(renderer.startLyricVideoAsync(request)).rejects.toThrow(/إصدار أندرويد أحدث/);
  expect(await renderer.cancelLyricVideoAsync("job")).toEqual({ cancelled: false });
  renderer.observeLyricVideo(jest.fn()).remove();
  expect(getNativeModule).toHaveBeenCalledTimes(1);
});

test("an older renderer lacks single operations only; a job is cancelled by its bare id", async () => {
  const previewImageAsync = jest.fn(async () => ({ canEncode: true, width: 9, height: 16 }));
  const cancelAsync = jest.fn(async () => ({ cancelled: true }));
  const { renderer } = loadRenderer(() => ({ previewImageAsync, cancelAsync }));
  expect(renderer.lyricVideoAvailable()).toBe(true);
  expect(await renderer.previewLyricImageAsync("file:///a.jpg")).toMatchObject({ width: 9 });
  expect(previewImageAsync).toHaveBeenCalledWith({ imageUri: "file:///a.jpg" });
  await renderer.cancelLyricVideoAsync("job");
  expect(cancelAsync).toHaveBeenCalledWith("job");
  await expect(renderer.previewLyricStyleAsync(style)).rejects.toThrow(/المعاينة الدقيقة/);
});
