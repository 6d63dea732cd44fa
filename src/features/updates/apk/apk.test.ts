/*
 * Pins down the rules of the APK update from announcement to installation: which package suits the
 * phone, how a published document is read, how a download is shown, and how an attempt to install
 * ends. The network, the downloader and the installer are passed in as functions, so the cases run
 * without a phone. Most tables pair a raw input with the outcome that the rest of the update flow
 * relies on.
 */
import { apkDownloadDiagnostics } from "./diagnostics";
import { deriveNativeDownloadUi } from "./downloadStatus";
import { executeAndroidUpdateInstall } from "./installStep";
import {
  getCurrentAndroidAbi,
  getExpectedApkSizeBytes,
  isStoredUpdateCompatible,
  isValidApkUrl,
  normalizeAndroidAbi,
} from "./apkRules";
import { resolveAndroidAppUpdate } from "./releaseManifest";
import { buildUpdateDetailLines } from "./detailLines";
import { describeUpdateBar } from "./updateBarContent";

const MB = 1024 * 1024;
const APK = "https://content.sarvo.example/sarvo.apk";

describe("an APK for this phone", () => {
  // Case and surrounding spaces do not matter. A named family wins over "universal" in the same
  // text, and an unsupported family gives an empty string, just as a missing value does.
  it.each([
    [" ARM64 v8a ", "arm64-v8a"],
    ["universal arm64", "arm64-v8a"],
    ["armv7l", "armeabi-v7a"],
    ["Universal", "universal"],
    ["x86_64", ""],
    [null, ""],
  ])("%j is made for %j", (value, abi) => {
    expect(normalizeAndroidAbi(value)).toBe(abi);
  });

  it("takes the first processor family that the phone lists", () => {
    // The unsupported x86_64 is skipped, and then the phone's own order decides, although
    // arm64-v8a is on the list too. With no supported family at all, the answer falls back to
    // arm64-v8a.
    expect(getCurrentAndroidAbi(["x86_64", "armeabi-v7a", "arm64-v8a"])).toBe("armeabi-v7a");
    expect(getCurrentAndroidAbi(["x86"])).toBe("arm64-v8a");
  });

  // The file extension may be in capitals, and it may also stand in the query. Plain http, a
  // fragment and a relative address are refused.
  it.each([
    [APK.toUpperCase().replace("HTTPS", "https"), true],
    [`${APK}?v=2`, true],
    ["https://content.sarvo.example/get?file=a.apk", true],
    [APK.replace("https", "http"), false],
    [`${APK}#part`, false],
    ["sarvo.apk", false],
  ])("the address %s is acceptable: %p", (address, accepted) => {
    expect(isValidApkUrl(address)).toBe(accepted);
  });

  // Version 58 is offered over 57, but no longer once 58 itself is installed, nor to an app with
  // another id.
  it("stays on offer until it is installed", () => {
    const stored = { apkUrl: APK, versionCode: 58, packageName: "com.sarvo.agent" };
    const installed = { currentVersionCode: 57, applicationId: "com.sarvo.agent" };
    expect(isStoredUpdateCompatible(stored, installed)).toBe(true);
    expect(isStoredUpdateCompatible(stored, { ...installed, currentVersionCode: 58 })).toBe(false);
    expect(isStoredUpdateCompatible(stored, { ...installed, applicationId: "com.other" })).toBe(false);
    // A size of 0 bytes counts as unknown, so the size in megabytes is used: 12.5 × 1,048,576 =
    // 13,107,200 bytes.
    expect(getExpectedApkSizeBytes({ apkSizeBytes: 0, sizeMb: 12.5 })).toBe(12.5 * MB);
  });
});

describe("the announcement", () => {
  // Deliberately untidy: the version code is a string, and the notes mix line endings, a blank
  // line and stray spaces. The tests expect the number 58 and two trimmed notes.
  const RELEASE = { versionCode: "58", apk_url: APK, notes: "أسرع\r\n\n أوضح " };
  // Plays a phone with build 57 and an arm64-v8a processor that receives the given document as the
  // server's reply.
  const ask = (document: unknown) =>
    resolveAndroidAppUpdate({
      currentVersionCode: 57,
      abi: "arm64-v8a",
      expectedPackageName: "com.sarvo.agent",
      request: async () => document,
    });

  it("is read in all its published forms", async () => {
    const expected = {
      versionCode: 58,
      versionName: "Build 58",
      notes: ["أسرع", "أوضح"],
      source: "r2-manifest",
    };
    // The release may be the document itself or sit under `update`. An empty array there does not
    // hide the release around it, and a universal package suits this phone as well. As no version
    // name is given, it becomes "Build 58".
    for (const document of [
      RELEASE,
      { RC: "1", update: RELEASE },
      { ...RELEASE, update: [], abi: "universal" },
    ]) {
      expect(await ask(document)).toEqual({
        status: "available",
        candidate: expect.objectContaining(expected),
      });
    }
  });

  // "none" means that the document is understood but offers nothing, as with version 57 on a phone
  // that has 57. "error" means that it cannot be used: a bad version or address, a package for
  // another processor or app, or no object at all. Neither case may hand out a candidate.
  it.each([
    [{ ...RELEASE, RC: "0" }, "none"],
    [{ ...RELEASE, available: false }, "none"],
    [{ ...RELEASE, update: null }, "none"],
    [{ ...RELEASE, versionCode: 57 }, "none"],
    [{ ...RELEASE, RC: 2 }, "error"],
    [{ ...RELEASE, versionCode: 0 }, "error"],
    [{ ...RELEASE, apk_url: "http://content.sarvo.example/sarvo.apk" }, "error"],
    [{ ...RELEASE, abi: "armeabi-v7a" }, "error"],
    [{ ...RELEASE, packageName: "com.other" }, "error"],
    ["<html>", "error"],
  ])("%j gives the status %s", async (document, status) => {
    expect(await ask(document)).toEqual({ status, candidate: null });
  });

  it("describes the update in at most 12 lines, without repetitions", () => {
    // The first two notes are equal once their bullets are gone, and the last two differ only in
    // spacing, so one of each pair remains, in its first spelling. The word "null" as a subtitle
    // adds no line. The result has nine lines and still lacks "7", so the limit is not counted on
    // the finished list.
    const lines = buildUpdateDetailLines(
      {
        versionName: "2.4.0",
        versionCode: 58,
        subtitle: "null",
        notes: ["• أسرع", "- أسرع", "أسرع  جدًا", "أسرع جدًا"],
        changelog: "1\n2\n3\n4\n5\n6\n7",
      },
      "اضغط للتنزيل",
    );
    expect(lines).toEqual(["الإصدار: 2.4.0 • Build 58", "أسرع", "أسرع  جدًا", "1", "2", "3", "4", "5", "6"]);
    // Even an update without any information gets one line, so the panel is not empty.
    expect(buildUpdateDetailLines({}, "")).toHaveLength(1);
  });
});

describe("a download", () => {
  // A finished download counts as completed only if its validation says so; a missing validation
  // is an error. "constructor" is a name that plain objects inherit, so a careless lookup of a
  // message by code would find a function instead of a text. An unknown or missing status is taken
  // as still downloading and is polled further, as is a paused one.
  it.each([
    [{ status: "completed", apkValidation: { validForInstall: true } }, "completed", false],
    [{ status: "completed" }, "error", false],
    [{ status: "completed", apkValidation: { validForInstall: false, code: "constructor" } }, "error", false],
    [{ status: "failed", reasonText: "insufficient_space" }, "error", false],
    [{ status: "paused" }, "paused", true],
    [{ status: "something new" }, "downloading", true],
    [undefined, "downloading", true],
  ])("%j is shown as %s", (status, downloadState, shouldPoll) => {
    // The cast lets the table hold statuses that the type does not know.
    const view = deriveNativeDownloadUi(status as Parameters<typeof deriveNativeDownloadUi>[0]);
    // The two polling flags must stay opposites, as a caller may read either one.
    expect(view).toMatchObject({ downloadState, shouldPoll, stopPolling: !shouldPoll });
    expect(view.statusMessage).toMatch(/^[\u0600-\u06FF]/);
  });

  it("also says what happens if the agent leaves the app", () => {
    const { statusMessage } = deriveNativeDownloadUi();
    // While downloading, the subtitle consists of the status message and a second line about
    // coming back to the app.
    const bar = describeUpdateBar({ downloadState: "downloading", statusMessage }, 40);
    expect(bar.subtitle.split("\n")).toEqual([statusMessage, expect.stringContaining("بعد عودتك")]);
  });

  it("reports its progress", () => {
    // 1.5 of 3 megabytes is a progress of 0.5, and the amounts are texts with one decimal.
    expect(deriveNativeDownloadUi({ bytesDownloaded: 1.5 * MB, totalBytes: 3 * MB })).toMatchObject({
      progress: 0.5,
      downloadInfo: { written: "1.5", expected: "3.0" },
    });
    // Without a total there is nothing to divide by, so the progress stays 0 and the expected size
    // is shown as dots.
    expect(deriveNativeDownloadUi({ bytesDownloaded: 5 * MB })).toMatchObject({
      progress: 0,
      downloadInfo: { written: "5.0", expected: "..." },
    });
  });

  it("sends only known fields to support", () => {
    // Free text may contain paths from the phone. An unfamiliar reason is therefore reported as
    // "unknown", and a read mode that is not recognised is left out altogether, while an absent
    // `sdkInt` appears as null.
    const report = apkDownloadDiagnostics({
      exists: true,
      status: "failed",
      reasonText: "Path /data/user",
      totalBytes: 7,
      apkValidation: { installedReadMode: "signing_info", archiveReadMode: "/data" },
    });
    expect(report).toMatchObject({
      code: "unknown",
      totalBytes: 7,
      sdkInt: null,
      installedReadMode: "signing_info",
    });
    expect(report).not.toHaveProperty("archiveReadMode");
  });
});

describe("an attempt to install", () => {
  const VALID = { validForInstall: true };
  // A null reply makes the installer throw. `request` is spread last, so a test can replace any of
  // the defaults.
  const install = (reply: object | null, request: object = {}) =>
    executeAndroidUpdateInstall({
      platform: "android",
      isDownloaderAvailable: async () => true,
      downloadId: "7",
      openInstaller: async () => {
        if (!reply) throw new Error("activity");
        return reply;
      },
      ...request,
    });

  // Launching or asking for permission counts only together with a valid package; otherwise the
  // result is `invalid_apk` and the download turns into an error. If the package is valid and just
  // the opening fails, or the installer throws, the download stays completed.
  it.each([
    [{ launched: true, validation: VALID }, "launched", "completed"],
    [{ requiresPermission: true, validation: VALID }, "permission", "completed"],
    [{ launched: true }, "invalid_apk", "error"],
    [{ requiresPermission: true, validation: { validForInstall: false } }, "invalid_apk", "error"],
    [{ code: "download_not_completed" }, "invalid_apk", "error"],
    [{ code: "apk_installer_unavailable", validation: VALID }, "installer_error", "completed"],
    [null, "installer_error", "completed"],
  ])("with the reply %j ends as %s", async (reply, kind, downloadState) => {
    expect(await install(reply)).toMatchObject({ kind, downloadState });
  });

  it("opens the installer only if there is a download and the phone can install it", async () => {
    // The installer would throw here and give `installer_error`, so each of these other results
    // shows that the attempt ended before it was opened.
    expect(await install(null, { downloadId: "" })).toMatchObject({ kind: "missing_download" });
    expect(await install(null, { isDownloaderAvailable: async () => false })).toMatchObject({
      kind: "unavailable",
    });
    expect(await install(null, { platform: "web" })).toMatchObject({ kind: "unsupported" });
  });
});
