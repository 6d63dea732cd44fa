import type { ApkInstallResult } from "./apkDownloader";
import type { DownloadState } from "./downloadStatus";
import { describeApkValidationFailure, describeInstallerFailure } from "./failureTexts";

interface InstallRequest {
  /** Only "android" can install APKs. */
  platform: string;
  isDownloaderAvailable: () => Promise<boolean>;
  downloadId: string;
  openInstaller: (downloadId: string) => Promise<ApkInstallResult>;
}

type InstallKind =
  | "unsupported"
  | "unavailable"
  | "missing_download"
  | "launched"
  | "permission"
  | "invalid_apk"
  | "installer_error";

export interface InstallOutcome {
  kind: InstallKind;
  downloadState: Extract<DownloadState, "completed" | "error">;
  statusMessage: string;
  diagnostics?: ApkInstallResult;
}

/** Tries to install the downloaded APK. The download stays "completed" unless the file is missing or invalid. */
export async function executeAndroidUpdateInstall(request: InstallRequest): Promise<InstallOutcome> {
  const { platform, isDownloaderAvailable, downloadId, openInstaller } = request;
  if (platform !== "android") return kept("unsupported", "التثبيت الذاتي متاح على أندرويد فقط.");
  if (!(await isDownloaderAvailable())) {
    return kept("unavailable", "مكوّن تثبيت التحديث غير متاح في هذه النسخة.");
  }
  if (!downloadId) return lost("missing_download", "ملف التحديث غير متاح. أعد تنزيله من البداية.");

  const reply = await openInstaller(downloadId).catch(() => null);
  if (!reply) return kept("installer_error", "تعذر فتح مثبت Android. حاول مرة أخرى.");

  const { launched, requiresPermission, code, validation } = reply;
  const isValid = validation?.validForInstall === true;
  if (launched === true && isValid) {
    return kept("launched", "تم فتح مثبت Android. أكمل التثبيت من النافذة.");
  }
  if (requiresPermission === true && isValid) {
    return kept("permission", "اسمح لـ Sarvo بتثبيت التطبيقات ثم اضغط تثبيت مجددًا.");
  }
  if (validation?.validForInstall === false || launched === true || code === "download_not_completed") {
    const problem = describeApkValidationFailure(validation?.code || code);
    return { ...lost("invalid_apk", problem), diagnostics: reply };
  }
  return kept("installer_error", describeInstallerFailure(code));
}

const kept = (kind: InstallKind, statusMessage: string): InstallOutcome => ({
  kind,
  downloadState: "completed",
  statusMessage,
});

const lost = (kind: InstallKind, statusMessage: string): InstallOutcome => ({
  ...kept(kind, statusMessage),
  downloadState: "error",
});
