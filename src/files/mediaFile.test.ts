/*
 * Checks against a local media server that `withMediaFile` prefers the copy on the phone to the
 * link, and that a downloaded file lasts no longer than the task.
 */
import { cacheFolder, deleteFile, fileInfo, readText, writeText } from "../platform/files";
import { withMediaFile } from "./mediaFile";
import { sendFile, startMediaServer } from "./testing/mediaServer";

let server: Awaited<ReturnType<typeof startMediaServer>>;
beforeAll(async () => {
  server = await startMediaServer({ "/a.png": sendFile("image/png", "linked") });
});
afterAll(() => server.stop());

test("a result opens from its copy on the phone, and from its link if the copy was deleted", async () => {
  const localUri = `${cacheFolder}a.png`;
  await writeText(localUri, "copied");
  // The content is read inside the task, because a downloaded file is already deleted when `open`
  // returns.
  const open = () =>
    withMediaFile({ url: server.address("/a.png"), localUri }, { extension: "png" }, async ({ uri }) => ({
      uri,
      content: await readText(uri),
    }));

  expect(await open()).toEqual({ uri: localUri, content: "copied" });
  await deleteFile(localUri);
  const download = await open();
  expect(download.content).toBe("linked");
  expect((await fileInfo(download.uri)).exists).toBe(false);
});
