import { showAlert } from "../../../platform/alert";
import { getNativeModule } from "../../../platform/nativeModules";
import { untilReturn } from "../../../platform/outsideDialogs";

/** The finished file, checked against the installed app. */
export interface ApkValidation {
  /** The file is complete, newer, for this app, and signed by the same signer. */
  validForInstall?: boolean;
  code?: string;
  sdkInt?: number | null;
  fileSize?: number;
  versionCode?: number;
  currentVersionCode?: number;
  signatureMatches?: boolean;
  installedSignerCount?: number;
  archiveSignerCount?: number;
  installedReadMode?: string;
  archiveReadMode?: string;
}

export interface ApkDownloadStatus {
  /** False once the download manager no longer has the download. */
  exists: boolean;
  downloadId?: string;
  /** "pending", "running", "paused", "completed", "failed" or "missing"; any other counts as running. */
  status?: string;
  bytesDownloaded?: number;
  /** 0 while the size is unknown. */
  totalBytes?: number;
  /** Why the download waits or has failed. */
  reasonText?: string;
  apkValidation?: ApkValidation;
}

export interface ApkInstallResult {
  /** Android's installer was opened. */
  launched?: boolean;
  /** The user hasn't allowed the app to install APKs yet. */
  requiresPermission?: boolean;
  code?: string;
  validation?: ApkValidation;
}

export interface ApkDownloadRequest {
  url: string;
  /** Title and description are shown in Android's notification. */
  title: string;
  description: string;
  fileName: string;
}

interface DownloaderModule {
  isAvailableAsync(): Promise<boolean>;
  enqueueAsync(request: ApkDownloadRequest): Promise<{ downloadId?: string | number }>;
  queryAsync(download: { downloadId: string }): Promise<ApkDownloadStatus>;
  installAsync(download: { downloadId: string }): Promise<ApkInstallResult>;
  openUnknownSourcesSettingsAsync(): Promise<{ ok: boolean; opened: boolean }>;
  cancelAsync(download: { downloadId: string }): Promise<{ ok: boolean; removed: number }>;
  cleanupAsync(keep: {
    keepDownloadId: string;
  }): Promise<{ ok: boolean; removedFiles: number; freedBytes: number }>;
}

let lookedUp: { module: Partial<DownloaderModule> | null } | null = null;

function downloader(): Partial<DownloaderModule> {
  lookedUp ??= { module: findDownloader() };
  return lookedUp.module ?? {};
}

function findDownloader(): DownloaderModule | null {
  try {
    return getNativeModule("SarvoApkDownloader");
  } catch {
    return null;
  }
}

const notAvailable = () => Promise.reject(new Error("APK_DOWNLOADER_NOT_AVAILABLE"));

export async function isSarvoApkDownloaderAvailableAsync(): Promise<boolean> {
  return downloader().isAvailableAsync?.() ?? false;
}

export async function enqueueSarvoApkDownloadAsync(request: ApkDownloadRequest) {
  return downloader().enqueueAsync?.(request) ?? notAvailable();
}

export async function querySarvoApkDownloadAsync(downloadId: string): Promise<ApkDownloadStatus> {
  return downloader().queryAsync?.({ downloadId }) ?? notAvailable();
}

export async function installSarvoApkAsync(downloadId: string): Promise<ApkInstallResult> {
  return downloader().installAsync?.({ downloadId }) ?? notAvailable();
}

export async function openSarvoUnknownSourcesSettingsAsync() {
  return downloader().openUnknownSourcesSettingsAsync?.() ?? { ok: false, opened: false };
}

export async function cancelSarvoApkDownloadAsync(downloadId: string) {
  return downloader().cancelAsync?.({ downloadId }) ?? { ok: false, removed: 0 };
}

/** Deletes all downloaded APKs, except the one to keep. */
export async function cleanupSarvoApkFilesAsync(keepDownloadId = "") {
  return downloader().cleanupAsync?.({ keepDownloadId }) ?? { ok: false, removedFiles: 0, freedBytes: 0 };
}

export async function openAndroidApkInstaller(downloadId: string): Promise<ApkInstallResult> {
  const result = await installSarvoApkAsync(downloadId);
  if (result.launched === true) untilReturn();
  return result;
}

/** Opens the setting that lets the app install APKs. If that fails, tells the user where it is. */
export async function openUnknownAppSourcesSettings(): Promise<boolean> {
  const reply = await openSarvoUnknownSourcesSettingsAsync().catch(() => null);
  if (reply?.ok === true) {
    untilReturn();
    return true;
  }
  showAlert(
    "افتح الإعدادات يدويًا",
    "من إعدادات الهاتف فعّل السماح لتطبيق Sarvo بتثبيت التطبيقات من مصادر خارجية، ثم اضغط تثبيت مرة أخرى.",
  );
  return false;
}
