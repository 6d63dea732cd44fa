/*
 * Runs the APK download and its module against a double of the phone's file system and installer,
 * with a mocked fetch that answers the question about the file's size and version. The tests steer
 * both through the shared server object: file and tag say what is offered, reach says after how
 * many bytes the transfer breaks off, and starts records the offset at which each transfer began.
 * Creating a second download object plays a restart of the app, because it shares only the stored
 * record and the files with the first.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { waitFor } from "@testing-library/react";
import { isSideLoadingEnabledAsync } from "expo-device";
import { speedUpTimers } from "../../../lib/testing/clock";
import { storage } from "../../storage";
import { problemOf } from "./downloadProblem";
import { createApkDownload } from "./apkDownload";
import { SarvoApkDownloader } from "./SarvoApkDownloader";
import { files, knownPages, Paths, server, startActivityAsync } from "./testing/phoneDouble";

// Both mocks return the same module that is imported above, so the files and calls seen by the
// tests are those that the tested code produces.
jest.mock("expo-file-system", () => jest.requireActual("./testing/phoneDouble"));
jest.mock("expo-intent-launcher", () => jest.requireActual("./testing/phoneDouble"));
jest.mock("expo-device", () => ({ isSideLoadingEnabledAsync: jest.fn(), platformApiLevel: 34 }));

/**
 * Hides the global URL class within this file.
 */
const URL = "https://content.sarvo.example/sarvo-58.apk";
const APK = new Uint8Array(readFileSync(join(__dirname, "test.apk")));
/**
 * Must be smaller than test.apk, otherwise the first transfer would finish instead of breaking
 * off.
 */
const HALF = 6000;
const VIEW = "android.intent.action.VIEW";
const INSTALL = "android.intent.action.INSTALL_PACKAGE";

/** Resolves once the download isn't running any more. */
const untilAtRest = (ask: () => Promise<{ status?: string } | null>) =>
  waitFor(async () => expect((await ask())?.status).not.toBe("running"));

beforeEach(async () => {
  files.clear();
  knownPages.clear();
  knownPages.add(VIEW);
  startActivityAsync.mockClear();
  // A record left by an earlier test would be taken for a download to continue.
  await storage.multiRemove(await storage.getAllKeys());
  Object.assign(server, { file: APK, tag: '"1"', reach: Infinity, starts: [] });
  jest.mocked(isSideLoadingEnabledAsync).mockResolvedValue(true);
  // Reads server at the time of each call, so a test can replace the file or its tag between two
  // requests. The body is empty because only the headers are used; the bytes of the APK come from
  // the file system's double.
  jest.spyOn(globalThis, "fetch").mockImplementation(async () => {
    const { file, tag } = server;
    return new Response(null, { headers: { etag: tag, "content-length": String(file.length) } });
  });
});

afterEach(() => jest.restoreAllMocks());

async function downloadWhole() {
  const { downloadId } = await SarvoApkDownloader.enqueueAsync({ url: URL });
  // Each query also drives the download, since following it is what resumes a stopped one.
  await untilAtRest(() => SarvoApkDownloader.queryAsync({ downloadId }));
  return { downloadId };
}

describe("the module", () => {
  it("downloads an APK, checks it and opens it in Android's installer", async () => {
    const download = await downloadWhole();
    expect(await SarvoApkDownloader.queryAsync(download)).toMatchObject({
      exists: true,
      status: "completed",
      totalBytes: APK.length,
      apkValidation: { validForInstall: true, versionCode: 58, sdkInt: 34 },
    });
    expect(await SarvoApkDownloader.installAsync(download)).toMatchObject({ launched: true });
    const data = `content://cache/sarvo-packages/${download.downloadId}.apk`;
    expect(startActivityAsync).toHaveBeenCalledWith(VIEW, expect.objectContaining({ data, flags: 1 }));
  });

  it("reports a missing permission, and also opens the installer of older Android versions", async () => {
    const download = await downloadWhole();
    // Applies to one question only; the later installations find the permission granted again.
    jest.mocked(isSideLoadingEnabledAsync).mockResolvedValueOnce(false);
    expect(await SarvoApkDownloader.installAsync(download)).toMatchObject({
      requiresPermission: true,
      launched: false,
      validation: { validForInstall: true },
    });
    // With no page known, neither the settings nor the installer can be opened. Adding only
    // INSTALL afterwards proves that the installer is also tried through that second way.
    knownPages.clear();
    expect(await SarvoApkDownloader.openUnknownSourcesSettingsAsync()).toMatchObject({ ok: false });
    const refused = await SarvoApkDownloader.installAsync(download);
    expect(refused).toMatchObject({ launched: false, code: "apk_installer_unavailable" });
    knownPages.add(INSTALL);
    expect(await SarvoApkDownloader.installAsync(download)).toMatchObject({ launched: true });
  });

  it("doesn't install a file that is damaged, incomplete or deleted", async () => {
    jest.spyOn(console, "warn").mockImplementation();
    // The announced length shrinks together with the file, so the download itself completes and
    // only the check of the APK can notice the lost byte.
    server.file = APK.slice(0, -1);
    const damaged = await downloadWhole();
    const refused = { validForInstall: false, code: "apk_incomplete" };
    expect(await SarvoApkDownloader.queryAsync(damaged)).toMatchObject({ apkValidation: refused });
    expect(await SarvoApkDownloader.installAsync(damaged)).toMatchObject({ validation: refused });

    server.reach = HALF;
    const unfinished = await downloadWhole();
    expect(await SarvoApkDownloader.installAsync(unfinished)).toMatchObject({
      code: "download_not_completed",
    });

    server.reach = Infinity;
    const gone = await downloadWhole();
    await SarvoApkDownloader.cleanupAsync({ keepDownloadId: gone.downloadId });
    // Three files were there: the damaged one, the unfinished part and the one to keep. Beginning
    // a new download doesn't delete earlier files, so the cleanup has to.
    expect([...files.keys()]).toHaveLength(1);
    // An empty id matches no file, so the last one goes too. The stored record still says that the
    // download is whole, and the next query must notice that its file is gone.
    expect(await SarvoApkDownloader.cleanupAsync({ keepDownloadId: "" })).toMatchObject({
      removedFiles: 1,
      freedBytes: server.file.length,
    });
    expect(await SarvoApkDownloader.queryAsync(gone)).toMatchObject({ exists: false });
    expect(await SarvoApkDownloader.installAsync(gone)).toMatchObject({ code: "apk_file_missing" });
    expect(startActivityAsync).not.toHaveBeenCalled();
  });
});

describe("an interrupted download", () => {
  // Leaves 6000 bytes on the phone and a paused download. The server is whole again before the
  // last check, which still finds the download paused, because a retry waits ten seconds after the
  // problem.
  async function beginHalf() {
    const download = createApkDownload();
    server.reach = HALF;
    const downloadId = await download.begin(URL);
    await untilAtRest(() => download.follow(downloadId));
    server.reach = Infinity;
    expect(await download.follow(downloadId)).toMatchObject({ status: "paused", bytesDownloaded: HALF });
    return { download, downloadId };
  }

  it.each([
    ["continues after a restart of the app", '"1"', HALF],
    ["starts from the beginning if the server's file was replaced", '"2"', 0],
    ["starts from the beginning if the server can't tell whether its file is the same", 'W/"1"', 0],
  ])("%s", async (_what, tag, start) => {
    // The first object is dropped. The new one knows of no running transfer, so its first follow
    // resumes at once, without the ten seconds.
    const { downloadId } = await beginHalf();
    server.tag = tag;
    const restarted = createApkDownload();
    expect(await restarted.follow(downloadId)).toMatchObject({ status: "running" });
    await untilAtRest(() => restarted.follow(downloadId));
    // With the tag unchanged, the second transfer starts at 6000. A different tag deletes the
    // part, and so does a weak one: it isn't accepted as a version, and the mocked reply has no
    // date to use instead.
    expect(server.starts).toEqual([0, start]);
    expect(await restarted.follow(downloadId)).toMatchObject({ status: "completed" });
    // Compares the bytes too, so a part that was joined at the wrong place or written twice would
    // be noticed.
    expect([...files.values()]).toEqual([APK]);
  });

  it("continues by itself after a while, and keeps its part of the file while the server can't be reached", async () => {
    const { download, downloadId } = await beginHalf();
    const now = Date.now();
    // Eleven seconds exceed the pause of ten, so the next follow tries again. That attempt fails
    // and starts a new pause, which is why the clock moves on to 22 seconds for the third.
    jest.spyOn(Date, "now").mockReturnValue(now + 11_000);
    jest.mocked(fetch).mockRejectedValueOnce(new TypeError("Network request failed"));
    await untilAtRest(() => download.follow(downloadId));
    expect(await download.follow(downloadId)).toMatchObject({ status: "paused", bytesDownloaded: HALF });
    jest.mocked(Date.now).mockReturnValue(now + 22_000);
    await untilAtRest(() => download.follow(downloadId));
    // The failed attempt has no entry, as it ended before any transfer began.
    expect(server.starts).toEqual([0, HALF]);
    expect(await download.follow(downloadId)).toMatchObject({ status: "completed" });
  });

  it("keeps its part of the file if a Wi-Fi network replies with its own page", async () => {
    const { downloadId } = await beginHalf();
    // The reply has status 200 but no ETag. Taken for the server's answer, it would look like a
    // replaced file and the 6000 bytes would be deleted.
    const page = new Response("<h1>Wi-Fi</h1>", { headers: { "content-type": "text/html; charset=utf-8" } });
    jest.mocked(fetch).mockResolvedValueOnce(page);
    const restarted = createApkDownload();
    await untilAtRest(() => restarted.follow(downloadId));
    expect(await restarted.follow(downloadId)).toMatchObject({ status: "paused", bytesDownloaded: HALF });
  });

  it("aborts a request without a reply, so that the phone closes the dead connection", async () => {
    jest.mocked(fetch).mockImplementationOnce(() => new Promise(() => {}));
    const hurry = speedUpTimers(1000);
    const download = createApkDownload();
    const downloadId = await download.begin(URL);
    // The limited wait for the reply has begun by the time begin returns, so the timers can go
    // back to normal for waitFor.
    hurry.mockRestore();
    await untilAtRest(() => download.follow(downloadId));
    expect(jest.mocked(fetch).mock.lastCall?.[1]?.signal?.aborted).toBe(true);
  });

  it("is forgotten once it is cancelled", async () => {
    const { download, downloadId } = await beginHalf();
    expect(await download.cancel(downloadId)).toBe(true);
    expect(await download.follow(downloadId)).toBeNull();
    // The first cancellation removed the stored record, so the second finds nothing to cancel.
    expect(await download.cancel(downloadId)).toBe(false);
  });

  it("deletes its part of the file if the phone's storage is full, and doesn't start again by itself", async () => {
    jest.replaceProperty(server, "breakage", "write failed: ENOSPC (No space left on device)");
    server.reach = HALF;
    const first = createApkDownload();
    const downloadId = await first.begin(URL);
    await untilAtRest(() => first.follow(downloadId));
    expect([...files.keys()]).toEqual([]);
    const noSpace = { status: "failed", reasonText: "insufficient_space" };
    // A new object reads the failure from the stored record. The single fetch below proves that it
    // didn't ask the server again.
    expect(await createApkDownload().follow(downloadId)).toMatchObject(noSpace);
    expect(fetch).toHaveBeenCalledTimes(1);

    // Exactly the amount that is kept free for orders, so an APK of any size is too much. The
    // download is refused before its transfer, and starts keeps its one entry.
    jest.replaceProperty(Paths, "availableDiskSpace", 50 * 1024 * 1024);
    const download = createApkDownload();
    const refusedId = await download.begin(URL);
    await untilAtRest(() => download.follow(refusedId));
    expect(await download.follow(refusedId)).toMatchObject(noSpace);
    expect(server.starts).toEqual([0]);
  });

  // Paused problems may pass, so the download is tried again later; failed ones are final and
  // delete the file. A 503 therefore pauses while a 404 fails. Each text is wrapped in a longer
  // message, so the cause must be found inside it.
  it.each([
    ["HTTP 404", "failed", "unhandled_http_code"],
    ["HTTP 503", "paused", "waiting_for_network"],
    ["write failed: ENOSPC (No space left on device)", "failed", "insufficient_space"],
    ["/data/cache: open failed: EACCES (Permission denied)", "failed", "file_error"],
    ["Unable to resolve host", "paused", "waiting_for_network"],
  ])("with the error %j is %s: %s", (words, status, reasonText) => {
    expect(problemOf(new Error(`Unable to download a file: ${words}`))).toEqual({ status, reasonText });
  });
});
