/*
 * Renders the dialog of the song tools with a mocked controller and checks which fields and
 * buttons the user gets. The composer comes from the real `requestForTrack`, with single values
 * patched for each case. As `change` and `execute` are mocks, a press is recorded but doesn't
 * alter what is shown.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { SafeAreaProvider } from "react-native-safe-area-context";
import { normalizeMusicCoverCatalog } from "../catalog/coverCatalog";
import { MusicProcessingModal } from "./MusicProcessingModal";
import { requestForTrack, type MusicProcessingComposer } from "./openRequest";
import type { MusicProcess } from "./trackProcesses";

/**
 * The modes are listed in the opposite order to the one expected on screen, so a dialog that just
 * followed the server would fail.
 */
const catalog = normalizeMusicCoverCatalog({
  processing: { separationModes: ["split_stem_advanced", "separate_vocal"], stemNames: ["Bass", "Oud"] },
});

/**
 * Opens the dialog for one tool. `patch` is spread last and overrides the values that a newly
 * opened request has.
 */
function show(operation: MusicProcess, patch: Partial<MusicProcessingComposer> = {}) {
  const order = { orderId: "order-1", status: "completed", mediaExpired: false } as const;
  const track = { id: "track-1", title: "يا طير", duration: 45.5 };
  const opened = requestForTrack(operation, order, track, catalog.processing, []);
  const controller = {
    composer: { ...opened, editContextLoading: false, ...patch },
    busy: false,
    isOrdering: false,
    change: jest.fn(),
    close: jest.fn(),
    execute: jest.fn(),
  };
  const saving = { onDownload: jest.fn(), onCancelDownload: jest.fn() };
  const frame = { x: 0, y: 0, width: 360, height: 800 };
  render(
    <SafeAreaProvider initialMetrics={{ frame, insets: { top: 0, left: 0, right: 0, bottom: 0 } }}>
      <MusicProcessingModal controller={controller} catalog={catalog} {...saving} />
    </SafeAreaProvider>,
  );
  return { ...controller, ...saving };
}

/**
 * Lists the labels in screen order, so the comparisons also check the order of the fields.
 */
const fields = () => screen.getAllByRole("textbox").map((field) => field.getAttribute("aria-label"));
const isDisabled = (name: string) => screen.getByRole("button", { name }).hasAttribute("disabled");

// The columns are the case's name, the patch, the extra fields in the main list, and those that
// appear only in the details.
test.each<[string, Partial<MusicProcessingComposer>, string[], string[]]>([
  ["known", {}, [], ["الكلمات الكاملة بعد التعديل", "عنوان الأغنية", "النمط الموسيقي"]],
  ["being fetched", { editContextLoading: true }, [], ["عنوان الأغنية", "النمط الموسيقي"]],
  [
    "not known",
    { missingEditLyrics: true, missingEditTitle: true, missingEditTags: true },
    ["كلمات الأغنية كاملة", "عنوان الأغنية", "النمط الموسيقي"],
    [],
  ],
])("if the song's details are %s, the right fields have to be filled in", (_, patch, needed, details) => {
  show("replace", patch);
  const always = ["من الثانية", "إلى الثانية", "وصف الجزء الجديد"];
  expect(fields()).toEqual([...always, ...needed]);
  // Only the fetching blocks the price; missing details alone don't disable the button.
  expect(isDisabled("عرض السعر")).toBe(patch.editContextLoading === true);
  fireEvent.click(screen.getByText("مراجعة الكلمات والإعدادات"));
  // In the "being fetched" case the lyrics are in neither list, even with the details open.
  expect(fields()).toEqual([...always, ...needed, ...details, "كلمات المقطع (اختياري)"]);
});

test("a lyric video needs a picture, and is free once its timing is paid for", () => {
  show("lyrics_timing", { reusableTimingOrderId: "timing-1" });
  // The title shows that nothing is charged, yet the button stays disabled because no picture has
  // been chosen.
  expect(isDisabled("تصدير دون خصم")).toBe(true);
});

test("separation modes have a fixed order, and stems have Arabic names", () => {
  const { change } = show("separation");
  const modes = screen.getAllByRole("radio").map((mode) => mode.getAttribute("aria-label"));
  expect(modes).toEqual(["الغناء والموسيقى", "آلة محددة"]);
  // The button names the current choice, and pressing it opens the list with the search field.
  fireEvent.click(screen.getByLabelText("الآلة: البيس"));
  fireEvent.change(screen.getByLabelText("البحث عن آلة"), { target: { value: "oud" } });
  // The search ignores case: "oud" keeps "Oud" and removes the other stem.
  expect(screen.queryByRole("button", { name: "البيس" })).toBeNull();
  fireEvent.click(screen.getByRole("button", { name: "Oud" }));
  expect(change).toHaveBeenCalledWith({ stemName: "Oud" });
});

test("a file that was converted before can be saved for free", () => {
  const track = { id: "wav-1", url: "https://media.example/song.wav", title: "يا طير" };
  const { onDownload } = show("wav", { ready: { orderId: "order-2", tracks: [track] } });
  expect(screen.queryByRole("button", { name: "عرض السعر" })).toBeNull();
  fireEvent.click(screen.getByRole("button", { name: "حفظ WAV" }));
  // The arguments are the track, its position and the order that made the file, which is "order-2"
  // and not the song's own "order-1".
  expect(onDownload).toHaveBeenCalledWith(track, 0, "order-2");
});
