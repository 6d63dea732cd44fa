/*
 * Mounts the lyric video form inside a small stateful parent and drives it through its Arabic
 * labels, with the picker and the renderer replaced by spies. Pictures and preview layers are
 * written to the cache folder, so the tests can see which files a new picture or a newer preview
 * has deleted. `changes` collects the patches that the form sends and `onBusy` its busy reports.
 * Both are shared by the tests, and `changes` is emptied before each one.
 */
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { useState } from "react";
import { hasContent } from "../../../../files/workingFiles";
import { cacheFolder, writeText } from "../../../../platform/files";
import * as pickers from "../../../../platform/pickers";
import * as renderer from "../renderer";
import { LYRIC_VIDEO_DEFAULTS, type LyricVideoOptions } from "../videoOptions";
import { LyricVideoControls } from "./LyricVideoControls";
import { previewFrame } from "./pictureRules";

const FIRST = `${cacheFolder}first.jpg`;
const SECOND = `${cacheFolder}second.jpg`;
/**
 * Sits exactly on both limits, 64 for the shorter side and 25 MiB for the file, so it is accepted
 * while a side of 63 or one more byte is refused.
 */
const picture = {
  uri: SECOND,
  name: "second.jpg",
  mimeType: "image/jpeg",
  size: 25 * 1024 * 1024,
  width: 64,
  height: 64,
};

const changes: Partial<LyricVideoOptions>[] = [];
const onBusy = jest.fn();

/**
 * Plays the caller that stores the design: a patch is recorded and merged, so a picked picture
 * comes back to the controls as `form.imageUri`.
 */
function Form({ imageUri = "" }) {
  const [form, setForm] = useState<LyricVideoOptions>({ ...LYRIC_VIDEO_DEFAULTS, imageUri });
  const change = (patch: Partial<LyricVideoOptions>) => {
    changes.push(patch);
    setForm({ ...form, ...patch });
  };
  return <LyricVideoControls form={form} onChange={change} onBusy={onBusy} />;
}

let pick: jest.SpyInstance;
let probe: jest.SpyInstance;
let draw: jest.SpyInstance;

beforeEach(async () => {
  changes.length = 0;
  await Promise.all([writeText(FIRST, "picture"), writeText(SECOND, "picture")]);
  pick = jest.spyOn(pickers, "pickImages").mockResolvedValue([picture]);
  // 60 by 62 differs from the picker's 64 by 64, so the patch shows that the renderer's size is
  // the one stored.
  probe = jest
    .spyOn(renderer, "previewLyricImageAsync")
    .mockResolvedValue({ canEncode: true, width: 60, height: 62 });
  // Drawing fails unless a test replaces this, and the user must then see the general Arabic text
  // instead of this message.
  draw = jest.spyOn(renderer, "previewLyricStyleAsync").mockRejectedValue(new Error("Canvas: 12"));
});
afterEach(() => jest.restoreAllMocks());

// 500 by 800 is scaled by min(300/500, 310/800) = 0.3875 to 194 by 310. 900 by 100 would become
// 300 by 33, but no side goes below 60. Without a size, 4 by 5 is scaled by 62.
test.each([
  [0, 0, 248, 310],
  [500, 800, 194, 310],
  [900, 100, 300, 60],
])("a picture of %i by %i is previewed at %i by %i", (width, height, shownWidth, shownHeight) => {
  expect(previewFrame(width, height)).toEqual({ width: shownWidth, height: shownHeight });
});

test("another picture replaces the first one and its file; a ready look only changes its own fields", async () => {
  render(<Form imageUri={FIRST} />);
  const previewError = () => screen.findByText("تعذر تجهيز المعاينة.");
  expect(await previewError()).toBeTruthy();
  fireEvent.click(screen.getByRole("button", { name: "تغيير الصورة" }));
  expect(onBusy.mock.calls).toEqual([[true]]);
  await waitFor(() => expect(onBusy).toHaveBeenLastCalledWith(false));
  // The pick awaits the deletion of the old file before it ends, so the files can be checked as
  // soon as busy is false.
  expect([await hasContent(FIRST), await hasContent(SECOND)]).toEqual([false, true]);
  fireEvent.click(screen.getByRole("button", { name: "أسلوب سينمائي" }));
  expect(changes).toEqual([
    { imageUri: SECOND, imageWidth: 60, imageHeight: 62 },
    { backdrop: "pill", effect: "fade", size: "large", font: "naskh" },
  ]);
  expect(screen.getByRole("radio", { name: "الخط نسخي عربي", checked: true })).toBeTruthy();
  // The look changed the design, so a new preview was mounted and it fails again like the first.
  await previewError();
});

test.each([
  ["too narrow", { width: 63, height: 500 }],
  ["too large", { size: picture.size + 1 }],
  ["not the app's own", { uri: "content://second.jpg" }],
])("a picture that is %s is refused", async (_, change) => {
  pick.mockResolvedValue([{ ...picture, ...change }]);
  render(<Form />);
  fireEvent.click(screen.getByRole("button", { name: "اختيار صورة من المعرض" }));
  expect(await screen.findByText("الصورة غير صالحة أو تتجاوز الحد المسموح.")).toBeTruthy();
  // The check throws before the renderer is asked, so there is neither a patch nor a probe.
  expect([changes, probe.mock.calls]).toEqual([[], []]);
});

test("a picture that the phone can't encode is refused; closing the form ends the wait for a pick", async () => {
  probe.mockResolvedValueOnce({ canEncode: false, width: 0, height: 0 });
  const { unmount } = render(<Form />);
  const choose = () => fireEvent.click(screen.getByRole("button", { name: "اختيار صورة من المعرض" }));
  choose();
  expect(await screen.findByText(/^جهازك لا يدعم ترميز هذه الصورة/)).toBeTruthy();
  await waitFor(() => expect(onBusy).toHaveBeenLastCalledWith(false));

  let answer = (_: object) => {};
  probe.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  choose();
  // The form must be closed while the renderer's answer is pending, not while the picker is still
  // open.
  await waitFor(() => expect(probe).toHaveBeenCalledTimes(2));
  unmount();
  expect(onBusy).toHaveBeenLastCalledWith(false);
  // The picture turns out fine, but its owner is gone, so no patch may follow.
  await act(async () => answer({ canEncode: true, width: 60, height: 62 }));
  expect(changes).toEqual([]);
});

test("only the newest preview is shown, and the files of every other one are deleted", async () => {
  // Holds the resolve function of each drawing in the order of the requests, so the test decides
  // which one finishes first.
  const drawn: ((layers: renderer.LyricStylePreview) => void)[] = [];
  draw.mockImplementation(() => new Promise((resolve) => drawn.push(resolve)));
  const layers = async (name: string) => {
    const [backgroundUri, wordsUri] = [`${cacheFolder}${name}-back.png`, `${cacheFolder}${name}-words.png`];
    await Promise.all([writeText(backgroundUri, "layer"), writeText(wordsUri, "layer")]);
    return { backgroundUri, wordsUri };
  };
  const remaining = async ({ backgroundUri, wordsUri }: renderer.LyricStylePreview) =>
    (await hasContent(backgroundUri)) || (await hasContent(wordsUri));
  const [old, current] = [await layers("old"), await layers("current")];

  const { unmount } = render(<Form imageUri={FIRST} />);
  fireEvent.click(screen.getByRole("radio", { name: "لون الكلمات مرجاني" }));
  // The new colour started a second drawing. It finishes first, and the outdated one, which
  // arrives later, must not replace it.
  await act(async () => drawn[1]?.(current));
  await act(async () => drawn[0]?.(old));
  expect(screen.getByLabelText("معاينة الفيديو الفعلية")).toBeTruthy();
  await waitFor(async () => expect([await remaining(old), await remaining(current)]).toEqual([false, true]));
  unmount();
  await waitFor(async () => expect(await remaining(current)).toBe(false));
});
