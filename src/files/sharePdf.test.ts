import * as appState from "../platform/appState";
import { fileInfo } from "../platform/files";
import { fileNameIn } from "../platform/fileName";
import { shareFile } from "../platform/share";
import { SARVO_TEMP_ROOT } from "./folders";
import { sharePdf } from "./sharePdf";

jest.mock("../platform/share", () => ({ isSharingAvailable: async () => true, shareFile: jest.fn() }));

it("shares a file whose name describes it and is short enough for every phone", async () => {
  await sharePdf("<p>", { name: `كشف حساب سالم/علي ${"م".repeat(200)}`, dialogTitle: "مشاركة" });
  const [uri = ""] = jest.mocked(shareFile).mock.calls[0] ?? [];
  expect(uri.startsWith(SARVO_TEMP_ROOT)).toBe(true);
  expect((await fileInfo(uri)).exists).toBe(true);
  expect(fileNameIn(uri)).toMatch(/^كشف حساب سالم علي م+\.pdf$/);
  expect(Buffer.byteLength(fileNameIn(uri))).toBeLessThan(256);
});

it("waits for the return to the app, and shares nothing that is no longer wanted", async () => {
  jest.mocked(shareFile).mockClear();
  let comeBack = () => {};
  const back = new Promise<void>((resolve) => (comeBack = resolve));
  jest.spyOn(appState, "untilForeground").mockReturnValue(back);
  const document = { name: "كشف", dialogTitle: "مشاركة" };
  const sharing = [sharePdf("<p>", document), sharePdf("<p>", { ...document, isWanted: () => false })];
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(shareFile).not.toHaveBeenCalled();
  comeBack();
  await Promise.all(sharing);
  expect(shareFile).toHaveBeenCalledTimes(1);
});
