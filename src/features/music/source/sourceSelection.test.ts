/*
 * Tests the source selection directly, without a screen: a test offers a file through a mocked
 * picker or hands over orders and tracks, then reads the snapshot, the mocked callbacks and the
 * files on disk. `openSource` creates a selection, opens it and puts the function that closes it
 * into the shared list `closes`. Closing after each test also releases the working copy that a
 * selection still holds.
 */
import { documentsFolder, fileInfo } from "../../../platform/files";
import { pickedFilesFolder } from "../../../platform/pickers";
import { normalizeMusicCoverCatalog } from "../catalog/coverCatalog";
import { getHistoryItems } from "../replies/musicOrders";
import { isRecordingRefused } from "./librarySources";
import { createSourceSelection } from "./sourceSelection";
import { offerRecording } from "./testing/phoneRecording";

/**
 * Without `supportsGeneratedSource`, `selectGenerated` and `selectOriginalUpload` would refuse
 * every order, whatever it allows.
 */
const CATALOG = normalizeMusicCoverCatalog({ maxDurationSeconds: 480, supportsGeneratedSource: true });
const closes: (() => void)[] = [];

function openSource(scope = "account:a") {
  const source = createSourceSelection(scope);
  const onNotice = jest.fn();
  const calls = { invalidateQuote: jest.fn(), onChange: jest.fn(), onNotice };
  const options = { catalog: CATALOG, disabled: false, ...calls };
  closes.push(source.open());
  const phoneFile = () => {
    const { audio } = source.snapshot();
    // `kind` is also undefined when nothing is selected; the result is then the null of `audio`.
    return audio?.kind === undefined ? audio : null;
  };
  return { ...source, options, onNotice, phoneFile, pick: () => source.pickAudio(options) };
}

const exists = async (uri = "") => (await fileInfo(uri)).exists;

afterEach(() => {
  // `splice(0)` empties the list while handing over its entries, so no later test closes the same
  // selection again.
  closes.splice(0).forEach((close) => close());
  jest.restoreAllMocks();
});

test("a picked recording is copied, and the copy is deleted when another one replaces it", async () => {
  const source = openSource();
  // The limit is 480 seconds plus 0.5 for measuring, and a file is refused above that sum: 480.5
  // passes here, 480.6 fails below.
  const picked = await offerRecording({ seconds: 480.5 });
  await source.pick();
  const first = source.phoneFile();
  expect(first).toMatchObject({ fileName: "song.mp3", duration: 480.5, fileSize: 5 });
  expect(await exists(first?.uri)).toBe(true);
  expect(await exists(picked)).toBe(false);

  for (const [file, notice] of [
    [{ seconds: 480.6 }, "مدة الملف تتجاوز الحد المسموح (8:00)."],
    [{ mimeType: "audio/webm" }, "صيغة الملف غير مدعومة لهذه الخدمة."],
  ] as const) {
    await offerRecording(file);
    await source.pick();
    expect(source.onNotice).toHaveBeenLastCalledWith(notice);
    // The same object, not an equal one: a refused file never reaches `install`, so the earlier
    // recording and its copy stay.
    expect(source.phoneFile()).toBe(first);
  }

  await offerRecording({ name: "second.wav", mimeType: "audio/wav" });
  await source.pick();
  expect(source.phoneFile()).toMatchObject({ fileName: "second.wav" });
  expect(await exists(first?.uri)).toBe(false);
});

// The second address begins with the picker's folder but leads out of it. If only the beginning
// were compared, the user's file would be deleted as a picker's copy.
test.each([documentsFolder, `${pickedFilesFolder}../`])("the user's own file in %s stays", async (folder) => {
  const source = openSource();
  const own = await offerRecording({ folder });
  await source.pick();
  expect(source.phoneFile()).toMatchObject({ fileName: "song.mp3" });
  expect(await exists(own)).toBe(true);
});

test("a source that is selected while a file is still being read stays selected", async () => {
  const source = openSource();
  await offerRecording();
  const picking = source.pick();
  // The pick is still waiting here. Clearing starts a newer change, so the pick finds that it is
  // no longer current and ends without a source or a notice.
  source.clearAudio(source.options);
  await picking;
  expect(source.snapshot()).toEqual({ audio: null, picking: false });
  expect(source.onNotice).not.toHaveBeenCalled();
});

test("without an account, no source can be selected", async () => {
  const source = openSource("unbound");
  await source.pick();
  expect(source.onNotice).toHaveBeenCalledWith(expect.stringContaining("تعذر تحديد هوية الحساب"));
});

test("tracks and earlier uploads can be used for what they allow, until the recording is refused", () => {
  const [order, refusal] = getHistoryItems({
    items: [
      {
        orderId: "o1",
        status: "completed",
        title: "كوفر",
        canReuseOriginalUpload: true,
        originalUpload: { id: "u1", url: "https://media.example/u1" },
        tracks: [{ id: "t1", url: "https://media.example/t1", title: "يا طير", canConvertWav: true }],
      },
      { orderId: "o2", status: "failed", failureCode: "413", rejectedOriginalUploadId: "u1" },
    ],
  });
  const track = order?.tracks[0];
  if (!order || !refusal || !track) throw new Error("The history could not be read.");

  const source = openSource();
  // The track allows a WAV conversion but no cover, so it is refused as a cover source and
  // accepted below as an owned track.
  expect(source.selectGenerated(order, track, source.options)).toBe(false);
  expect(source.selectOwnedTrack(order, track, { ...source.options, disabled: true })).toBe(false);
  expect(source.selectOwnedTrack(order, track, source.options)).toBe(true);
  expect(source.snapshot().audio).toMatchObject({
    sourceAudioId: "t1",
    canConvertWav: true,
    canCover: false,
  });

  expect(source.selectOriginalUpload(order, source.options)).toBe(true);
  const { audio } = source.snapshot();
  if (audio?.kind !== "generated") throw new Error("The upload was not taken.");
  expect(isRecordingRefused(audio, [order])).toBe(false);
  // The refusal belongs to order "o2", so no order id matches. The upload id "u1" does, together
  // with the failure code "413".
  expect(isRecordingRefused(audio, [order, refusal])).toBe(true);
});
