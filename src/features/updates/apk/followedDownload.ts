import {
  cancelSarvoApkDownloadAsync,
  cleanupSarvoApkFilesAsync,
  isSarvoApkDownloaderAvailableAsync,
  querySarvoApkDownloadAsync,
  type ApkDownloadStatus,
} from "./apkDownloader";
import { apkDownloadDiagnostics } from "./diagnostics";
import type { createUpdateDownloadGate } from "./downloadGate";
import { deriveNativeDownloadUi } from "./downloadStatus";
import { NO_DOWNLOAD, type AutoUpdateState } from "./autoUpdateState";
import { clearStoredDownloadIdentity } from "./storedUpdate";

const POLL_INTERVAL_MS = 1100;

interface Options {
  gate: ReturnType<typeof createUpdateDownloadGate>;
  show: (state: Partial<AutoUpdateState>) => void;
}

/** Follows the one download that the phone's downloader runs. */
export function createFollowedDownload({ gate, show }: Options) {
  let activeId = "";
  let pollTimer: ReturnType<typeof setInterval> | undefined;
  let availability: Promise<boolean> | undefined;
  let isStopped = false;

  /** Checked only once. Without the downloader, nothing is queried, cancelled or deleted. */
  function isAvailable(): Promise<boolean> {
    availability ??= isSarvoApkDownloaderAvailableAsync()
      .then((answer) => answer === true)
      .catch(() => false);
    return availability;
  }

  async function cleanup(keepDownloadId = ""): Promise<void> {
    if (await isAvailable()) await cleanupSarvoApkFilesAsync(keepDownloadId).catch(() => undefined);
  }

  async function cancel(downloadId: string): Promise<void> {
    if (downloadId && (await isAvailable())) {
      await cancelSarvoApkDownloadAsync(downloadId).catch(() => undefined);
    }
  }

  function stopPolling() {
    clearInterval(pollTimer);
    pollTimer = undefined;
  }

  function poll(downloadId: string) {
    activeId = downloadId;
    if (isStopped) return;
    pollTimer ??= setInterval(() => void (activeId ? refresh(activeId) : stopPolling()), POLL_INTERVAL_MS);
  }

  function forget() {
    stopPolling();
    activeId = "";
  }

  function apply(downloadId: string, status: ApkDownloadStatus) {
    const { downloadState, progress, downloadInfo, statusMessage, shouldPoll } =
      deriveNativeDownloadUi(status);
    activeId = downloadId;
    show({
      apkDiagnostics: apkDownloadDiagnostics(status),
      downloadProgress: progress,
      downloadInfo,
      downloadState,
      statusMessage,
    });
    if (shouldPoll) poll(downloadId);
    else stopPolling();
  }

  /** Returns whether the download exists. A failed or late reply changes nothing. */
  async function refresh(downloadId: string): Promise<boolean> {
    // A running start or reset may be replacing this download.
    if (!(await isAvailable()) || gate.busy) return false;
    const { epoch } = gate;
    const status = await gate
      .query(downloadId, () => querySarvoApkDownloadAsync(downloadId))
      .catch(() => null);
    if (!status || isStopped || gate.epoch !== epoch) return false;
    if (status.exists) apply(downloadId, status);
    else await offerAgain();
    return status.exists;
  }

  /** Offers the APK for download from the beginning, as there is no download to continue. */
  async function offerAgain(): Promise<void> {
    forget();
    show({ ...NO_DOWNLOAD, statusMessage: "يوجد تحديث جديد." });
    await clearStoredDownloadIdentity();
    await cleanup();
  }

  return {
    get activeId() {
      return activeId;
    },
    isAvailable,
    cleanup,
    cancel,
    poll,
    stopPolling,
    forget,
    apply,
    refresh,
    offerAgain,
    stop() {
      isStopped = true;
      stopPolling();
    },
  };
}
