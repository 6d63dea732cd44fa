/*
 * Stores just the id and start time of one download in `localStorage` and works out the rest from
 * the clock and the current setting whenever it is asked. `enqueueAsync` writes this record,
 * `queryAsync` and `installAsync` turn it into a status through `statusOf`, and `cancelAsync` and
 * `cleanupAsync` remove it. As no timer drives the progress, it goes on across a reload of the
 * page, and a changed setting also affects a download that has already started.
 */
import { asRecord, parseJson } from "../../lib/values";
import { showBanner } from "../web/banner";
import { sandboxSettings } from "../web/sandboxControls";

/*
 * Stand-in for the phone's download and installation of an APK. Nothing is really downloaded. The setting
 * `apkDownload` selects what happens: "" (takes five seconds), "slow" (two minutes), "waits" (for a network),
 * "cancelled" (in the notification), "query-fails", "slow-query" (two seconds for each answer), "no-permission" (to
 * install), "failed:<reason>" for a failed download, or "invalid:<code>" for a downloaded file that can't be installed.
 */

const DOWNLOAD_KEY = "sarvo-apk-download";
const TOTAL_BYTES = 48 * 1024 * 1024;
const DURATIONS_MS: Record<string, number> = { slow: 120_000 };
const ORDINARY_DURATION_MS = 5000;

/**
 * Returns null unless the record has a text id. The start time is in milliseconds, as `Date.now()`
 * gives it.
 */
function storedDownload() {
  const { downloadId, startedAt } = asRecord(parseJson(localStorage.getItem(DOWNLOAD_KEY) ?? ""));
  return typeof downloadId === "string" ? { downloadId, startedAt: Number(startedAt) } : null;
}

function statusOf(downloadId: string, startedAt: number) {
  const { apkDownload } = sandboxSettings();
  // For example, "failed:abc" gives the kind "failed" and the reason "abc". Text after a second
  // colon is dropped.
  const [kind = "", reason = ""] = apkDownload.split(":");
  // Kinds without an entry of their own, such as "invalid", take the ordinary five seconds.
  const duration = DURATIONS_MS[kind] ?? ORDINARY_DURATION_MS;
  // Two seconds into an ordinary download, this is 2000 / 5000 = 0.4. The limit of 1 keeps the
  // byte count from passing the total later on.
  const share = Math.min(1, (Date.now() - startedAt) / duration);
  const download = { exists: true, downloadId, totalBytes: TOTAL_BYTES };
  // A waiting or failed download stands still at 30 percent, however long ago it started.
  const bytesDownloaded = Math.round(TOTAL_BYTES * (kind === "waits" || kind === "failed" ? 0.3 : share));
  if (kind === "waits") {
    return { ...download, bytesDownloaded, status: "paused", reasonText: "waiting_for_network" };
  }
  if (kind === "failed") return { ...download, bytesDownloaded, status: "failed", reasonText: reason };
  if (share < 1) return { ...download, bytesDownloaded, status: "running" };
  // Only a completed status has `apkValidation`. `installAsync` relies on that to recognize one.
  return { ...download, bytesDownloaded, status: "completed", apkValidation: validation(kind, reason) };
}

/**
 * The code "signature_mismatch" also turns `signatureMatches` off. With other codes the file is
 * invalid although its signature matches.
 */
function validation(kind: string, code: string) {
  const isValid = kind !== "invalid";
  return {
    validForInstall: isValid,
    code: isValid ? "valid" : code,
    sdkInt: 34,
    fileSize: TOTAL_BYTES,
    versionCode: 58,
    currentVersionCode: 1,
    signatureMatches: code !== "signature_mismatch",
    installedSignerCount: 1,
    archiveSignerCount: 1,
    installedReadMode: "signing_info",
    archiveReadMode: "signing_info",
  };
}

export const SarvoApkDownloader = {
  async isAvailableAsync() {
    return true;
  },

  async enqueueAsync() {
    const downloadId = String(Date.now());
    // This replaces the previous record, so a query with an older id then gets `exists: false`.
    localStorage.setItem(DOWNLOAD_KEY, JSON.stringify({ downloadId, startedAt: Date.now() }));
    return { downloadId };
  },

  async queryAsync({ downloadId }: { downloadId: string }) {
    const { apkDownload } = sandboxSettings();
    if (apkDownload === "slow-query") await new Promise((resolve) => setTimeout(resolve, 2000));
    if (apkDownload === "query-fails") throw new Error("DOWNLOAD_MANAGER_FAILED");
    const stored = storedDownload();
    if (apkDownload === "cancelled" || stored?.downloadId !== downloadId) {
      return { exists: false, downloadId };
    }
    return statusOf(downloadId, stored.startedAt);
  },

  async installAsync({ downloadId }: { downloadId: string }) {
    const stored = storedDownload();
    const status = stored && statusOf(downloadId, stored.startedAt);
    if (!status || !("apkValidation" in status)) return { launched: false, code: "download_not_completed" };
    const { apkValidation } = status;
    const requiresPermission = sandboxSettings().apkDownload === "no-permission";
    // With "no-permission" the file itself stays valid: the reply has the code "valid", but
    // `launched` is false and `requiresPermission` is true.
    const launched = apkValidation.validForInstall && !requiresPermission;
    if (launched) showBanner("apk-installer", "بديل المتصفح عن مثبّت الهاتف");
    return { launched, requiresPermission, code: apkValidation.code, validation: apkValidation };
  },

  async openUnknownSourcesSettingsAsync() {
    showBanner("install-permission", "بديل المتصفح عن إعداد السماح بتثبيت التطبيقات");
    return { ok: true, opened: true };
  },

  async cancelAsync() {
    localStorage.removeItem(DOWNLOAD_KEY);
    return { ok: true, removed: 1 };
  },

  async cleanupAsync({ keepDownloadId }: { keepDownloadId: string }) {
    if (storedDownload()?.downloadId !== keepDownloadId) localStorage.removeItem(DOWNLOAD_KEY);
    return { ok: true, removedFiles: 0, freedBytes: 0 };
  },
};
