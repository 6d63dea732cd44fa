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
