import { text } from "../../../lib/text";
import type { ApkDownloadRequest, ApkDownloadStatus } from "./apkDownloader";
import { deriveNativeDownloadUi } from "./downloadStatus";
import type { UpdateInfo } from "./apkRules";
import { isDownloadOf, type DownloadIdentity } from "./storedUpdate";

interface PreparationRequest {
  info: UpdateInfo;
  storage: {
    read: () => Promise<DownloadIdentity>;
    save: (identity: DownloadIdentity) => Promise<void>;
    clear: () => Promise<unknown>;
  };
  native: {
    query: (downloadId: string) => Promise<ApkDownloadStatus>;
    cancel: (downloadId: string) => Promise<unknown>;
    cleanup: () => Promise<unknown>;
    enqueue: (request: ApkDownloadRequest) => Promise<{ downloadId?: string | number }>;
  };
}

type PreparedDownload =
  | { downloadId: string; reused: true; status: ApkDownloadStatus }
  | { downloadId: string; reused: false; status?: undefined };

/** Continues the stored download of the same APK, or starts a new one. */
export async function prepareAndroidApkDownload({
  info,
  storage,
  native,
}: PreparationRequest): Promise<PreparedDownload> {
  const stored = await storage.read();
  if (isDownloadOf(stored, info)) {
    const status = await native.query(stored.downloadId);
    const isUsable = status.exists && deriveNativeDownloadUi(status).downloadState !== "error";
    if (isUsable) return { downloadId: stored.downloadId, reused: true, status };
  }

  if (stored.downloadId) await native.cancel(stored.downloadId);
  await storage.clear();
  await native.cleanup();
  const reply = await native.enqueue({
    url: info.apkUrl,
    title: info.title || "Sarvo Update",
    description: info.subtitle || "تنزيل تحديث Sarvo",
    fileName: "sarvo-update.apk",
  });
  const downloadId = text(reply.downloadId);
  if (!downloadId) throw new Error("NO_DOWNLOAD_ID");

  try {
    await storage.save({ downloadId, url: info.apkUrl, versionCode: info.versionCode });
  } catch (error) {
    // Without the stored id, the app couldn't find this download again.
    await native.cancel(downloadId);
    await storage.clear();
    throw error;
  }
  return { downloadId, reused: false };
}
