/*
 * Holds the dialog queue with an open dialog and checks that shared texts wait behind it, and that
 * `isWanted` is asked when their turn comes, not when they are requested.
 */
import { shareFile } from "../platform/share";
import { shareTextFile } from "./shareTextFile";
import { inDialogQueue } from "./systemDialogs";

jest.mock("../platform/share", () => ({ isSharingAvailable: async () => true, shareFile: jest.fn() }));

it("waits until the dialog before it is closed, and opens nothing that is no longer wanted", async () => {
  let closeDialog = () => {};
  void inDialogQueue(() => new Promise<void>((resolve) => (closeDialog = resolve)));
  const file = {
    category: "test",
    name: "كشف",
    extension: "txt",
    mimeType: "text/plain",
    dialogTitle: "مشاركة",
  };
  let isWanted = true;
  const sharing = [shareTextFile("أول", file), shareTextFile("ثانٍ", { ...file, isWanted: () => isWanted })];
  // Nothing signals that a call did not happen, so give both requests time to reach the queue. The
  // holding task must also have started by then, as it sets `closeDialog`.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(shareFile).not.toHaveBeenCalled();
  isWanted = false;
  closeDialog();
  await Promise.all(sharing);
  expect(shareFile).toHaveBeenCalledTimes(1);
});
