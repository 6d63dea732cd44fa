import { positiveNumber } from "../../../lib/numbers";
import type { ApkDownloadStatus } from "./apkDownloader";
import { describeApkValidationFailure, describeDownloadManagerFailure } from "./failureTexts";

export type DownloadState = "idle" | "downloading" | "paused" | "completed" | "error";

/** Sizes in MB as text. */
export interface DownloadInfo {
  written: string;
  expected: string;
}

interface NativeDownloadUi {
  downloadState: Exclude<DownloadState, "idle">;
  /** 0 to 1. */
  progress: number;
  downloadInfo: DownloadInfo;
  statusMessage: string;
  stopPolling: boolean;
  shouldPoll: boolean;
}

/** Shown below the status of a running download. */
export const LEAVING_TEXT = "إن غادرت التطبيق يكتمل التنزيل بعد عودتك.";

export const emptyDownloadInfo = (): DownloadInfo => ({ written: "0.0", expected: "0.0" });

export const megabytes = (bytes: number) => (bytes / (1024 * 1024)).toFixed(1);

/** What the user sees of an APK's download. */
export function deriveNativeDownloadUi(download?: Partial<ApkDownloadStatus> | null): NativeDownloadUi {
  const written = positiveNumber(download?.bytesDownloaded);
  const total = positiveNumber(download?.totalBytes);
  const progress = total > 0 ? Math.min(1, written / total) : 0;
  const downloadInfo = sizes(written, total);

  const ended = (downloadState: "completed" | "error", statusMessage: string, share = progress) => ({
    downloadState,
    progress: share,
    downloadInfo,
    statusMessage,
    stopPolling: true,
    shouldPoll: false,
  });
  const running = (downloadState: "downloading" | "paused", statusMessage: string) => ({
    downloadState,
    progress,
    downloadInfo,
    statusMessage,
    stopPolling: false,
    shouldPoll: true,
  });

  switch (download?.status) {
    case "completed":
      return download.apkValidation?.validForInstall === true
        ? ended("completed", "تم تنزيل التحديث والتحقق منه. اضغط للتثبيت.", 1)
        : ended("error", describeApkValidationFailure(download.apkValidation?.code), 1);
    case "failed":
    case "missing":
      return ended("error", describeDownloadManagerFailure(download.reasonText));
    case "paused":
      return running("paused", "التنزيل متوقف مؤقتًا من النظام وسيستكمل تلقائيًا.");
    case "pending":
      return running("downloading", "التنزيل في قائمة الانتظار وسيبدأ تلقائيًا.");
    default:
      return running("downloading", "جاري تنزيل التحديث بالخلفية.");
  }
}

function sizes(written: number, total: number): DownloadInfo {
  if (!written && !total) return emptyDownloadInfo();
  return { written: megabytes(written), expected: total ? megabytes(total) : "..." };
}
