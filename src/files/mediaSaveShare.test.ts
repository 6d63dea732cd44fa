/*
 * Exercises saving and sharing on files in the cache folder, with the folder picker and the share
 * sheet mocked. The tests thus decide what the user picks, and read from the mocks' calls what
 * would have been copied or shared.
 */
import { cacheFolder, listFolder, makeFolder, writeText } from "../platform/files";
import { copyIntoFolder, pickFolder } from "../platform/folderPicker";
import { shareFile } from "../platform/share";
import { SARVO_TEMP_ROOT } from "./folders";
import { saveMediaToPhone, shareMediaFile } from "./mediaSaveShare";

jest.mock("../platform/folderPicker");
jest.mock("../platform/share", () => ({ isSharingAvailable: async () => true, shareFile: jest.fn() }));

const song = `${cacheFolder}song.mp3`;
const staged = () => listFolder(`${SARVO_TEMP_ROOT}ai-exports/`);

beforeAll(async () => {
  await makeFolder(cacheFolder);
  await writeText(song, "sound");
});
beforeEach(() => {
  // The reset also drops recorded calls and one-time replies, as the tests read calls by index.
  jest.mocked(pickFolder).mockReset().mockResolvedValue("content://folder");
  jest.mocked(copyIntoFolder).mockReset().mockResolvedValue();
});

it("saves under the cleaned name and leaves no staging file, also after a failure", async () => {
  const message = "تم حفظ الملف في المجلد الذي اخترته.";
  expect(await saveMediaToPhone(song, "My song: 1.wav")).toEqual({ saved: true, message });
  const [folder, uri] = jest.mocked(copyIntoFolder).mock.calls[0] ?? [];
  expect(folder).toBe("content://folder");
  // ".wav" is cut off, then the space and the run ": " each become one "_". The ending comes from
  // the requested name, although the source is an mp3.
  expect(uri).toMatch(/\/ai-exports\/My_song_1_\d+_[0-9a-z]{8}\.wav$/);

  await saveMediaToPhone(song, "حبّي: عدن.mp3");
  expect(jest.mocked(copyIntoFolder).mock.calls[1]?.[1]).toMatch(/\/حبّي_عدن_\d+_[0-9a-z]{8}\.mp3$/);

  jest.mocked(copyIntoFolder).mockRejectedValueOnce(new Error("full"));
  await expect(saveMediaToPhone(song, "أغنية")).rejects.toThrow("full");
  expect(await staged()).toEqual([]);
});

it("treats a refused folder as a cancelled save, and refuses an empty file", async () => {
  jest.mocked(pickFolder).mockResolvedValueOnce(null);
  expect(await saveMediaToPhone(song, "a.mp3")).toEqual({ saved: false, cancelled: true });
  // This fails before the picker opens, so no folder is needed for it.
  await expect(saveMediaToPhone(`${cacheFolder}none.mp3`, "a.mp3")).rejects.toThrow("الملف غير مكتمل.");
  expect(copyIntoFolder).not.toHaveBeenCalled();
});

it("opens one system dialog at a time, in the order of the calls, also after a failed one", async () => {
  let refuse = (_: Error) => {};
  // The picker stays open until `refuse` is called, which keeps the save at the head of the queue.
  jest.mocked(pickFolder).mockReturnValueOnce(new Promise((_, reject) => (refuse = reject)));
  const save = saveMediaToPhone(song, "a.mp3");
  const share = shareMediaFile(song, "audio/mpeg");
  // The save looks up the file before it opens the picker, so the test must yield until then.
  while (!jest.mocked(pickFolder).mock.calls.length) await new Promise((resolve) => setTimeout(resolve));
  expect(shareFile).not.toHaveBeenCalled();

  refuse(new Error("picker"));
  await expect(save).rejects.toThrow("picker");
  expect(await share).toEqual({ shared: true });
  expect(shareFile).toHaveBeenCalledWith(song, { mimeType: "audio/mpeg", dialogTitle: "مشاركة الملف" });
});
