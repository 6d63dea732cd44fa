/*
 * Checks that a printed document reaches the share sheet under a readable name, in its turn and
 * only while it is wanted. A mock takes the place of the sheet, so its recorded calls show which
 * file was offered and how often. Spies hold back the return to the foreground or let the printing
 * fail.
 */
import { waitFor } from "@testing-library/react";
import * as appState from "../platform/appState";
import { fileInfo } from "../platform/files";
import { fileNameIn } from "../platform/fileName";
import * as print from "../platform/print";
import { shareFile } from "../platform/share";
import { SARVO_TEMP_ROOT } from "./folders";
import { sharePdf } from "./sharePdf";

jest.mock("../platform/share", () => ({ isSharingAvailable: async () => true, shareFile: jest.fn() }));

afterEach(() => jest.restoreAllMocks());

it("shares a file whose name describes it and is short enough for every phone", async () => {
  await sharePdf("<p>", { name: `كشف حساب سالم/علي ${"م".repeat(200)}`, dialogTitle: "مشاركة" });
  const [uri = ""] = jest.mocked(shareFile).mock.calls[0] ?? [];
  expect(uri.startsWith(SARVO_TEMP_ROOT)).toBe(true);
  expect((await fileInfo(uri)).exists).toBe(true);
  // The slash becomes a space, and the cut after 60 characters leaves 42 of the 200 repeated
  // letters. With two bytes for each Arabic letter, that makes 116 bytes, or 120 with ".pdf".
  expect(fileNameIn(uri)).toMatch(/^كشف حساب سالم علي م+\.pdf$/);
  expect(Buffer.byteLength(fileNameIn(uri))).toBeLessThan(256);
});

it("waits for the return to the app, opens one share sheet at a time, and none that is no longer wanted", async () => {
  let comeBack = () => {};
  const back = new Promise<void>((resolve) => (comeBack = resolve));
  const untilForeground = jest.spyOn(appState, "untilForeground").mockReturnValue(back);
  let closeSheet = () => {};
  const sheet = new Promise<void>((resolve) => (closeSheet = resolve));
  // Only the first sheet stays open until `closeSheet` is called. Meanwhile it holds the queue, so
  // the third request can't open its own.
  jest.mocked(shareFile).mockClear().mockReturnValueOnce(sheet);
  const document = { name: "كشف", dialogTitle: "مشاركة" };
  const sharing = [document, { ...document, isWanted: () => false }, document].map((one) =>
    sharePdf("<p>", one),
  );

  await waitFor(() => expect(untilForeground).toHaveBeenCalled());
  expect(shareFile).not.toHaveBeenCalled();
  comeBack();
  await waitFor(() => expect(shareFile).toHaveBeenCalledTimes(1));
  closeSheet();
  await Promise.all(sharing);
  expect(shareFile).toHaveBeenCalledTimes(2);
});

it("reports a failure only while the document is wanted", async () => {
  jest.spyOn(print, "printToPdf").mockRejectedValue(new Error("not printed"));
  const document = { name: "كشف", dialogTitle: "مشاركة" };
  await expect(sharePdf("<p>", document)).rejects.toThrow();
  // A rejection would fail the test here: the error must end inside `sharePdf`.
  await sharePdf("<p>", { ...document, isWanted: () => false });
});
