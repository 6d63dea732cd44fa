import { isFresh } from "../../../lib/dates";
import { toNumber } from "../../../lib/numbers";
import { text } from "../../../lib/text";
import { isRecord, parseJson } from "../../../lib/values";
import { storage } from "../../../platform/storage";
import { normalizeResolvedUpdateInfo, type UpdateInfo } from "./apkRules";

const INFO_KEY = "@sarvo_native_update_info";
const DOWNLOAD_KEYS = [
  "@sarvo_native_update_download_id",
  "@sarvo_native_update_download_url",
  "@sarvo_native_update_download_version",
] as const;
const LAST_CHECK_KEY = "@sarvo_last_apk_update_check";

/** Left by earlier versions; never read. */
const LEGACY_KEYS = [
  "@sarvo_update_snapshot",
  "@sarvo_last_ota_update_check",
  "@sarvo_postponed_update_version",
  "@sarvo_postponed_update_until",
];

/** The app's download in the phone's download manager, and its APK. The fields are empty without a download. */
export interface DownloadIdentity {
  downloadId: string;
  url: string;
  versionCode: number;
}

/** Whether the stored download is for this APK. */
export function isDownloadOf(identity: DownloadIdentity, info: UpdateInfo): boolean {
  return (
    Boolean(identity.downloadId) && identity.url === info.apkUrl && identity.versionCode === info.versionCode
  );
}

/** True if the last check with a reply was within the interval. */
export async function shouldSkipTimedUpdateCheck(intervalMs: number, now = Date.now()): Promise<boolean> {
  return isFresh(Number(await storage.getItem(LAST_CHECK_KEY)), intervalMs, now);
}

export async function markTimedUpdateCheck(now = Date.now()): Promise<void> {
  await storage.setItem(LAST_CHECK_KEY, String(now)).catch(() => undefined);
}

/** The offered APK, or null, and its download. */
export async function readStoredUpdateState() {
  const info = parseJson((await storage.getItem(INFO_KEY)) ?? "");
  const { downloadId, url, versionCode } = await readStoredDownloadIdentity();
  return {
    savedInfo: isRecord(info) ? normalizeResolvedUpdateInfo(info) : null,
    savedDownloadId: downloadId,
    savedUrl: url,
    savedVersionCode: versionCode,
  };
}

export const hasStoredUpdateInfo = async (): Promise<boolean> => Boolean(await storage.getItem(INFO_KEY));

export async function saveStoredUpdateInfo(info: UpdateInfo): Promise<void> {
  await storage.setItem(INFO_KEY, JSON.stringify(info));
}

export async function readStoredDownloadIdentity(): Promise<DownloadIdentity> {
  const [downloadId, url, versionCode] = (await storage.multiGet(DOWNLOAD_KEYS)).map(([, value]) => value);
  return { downloadId: text(downloadId), url: text(url), versionCode: toNumber(versionCode) };
}

export const getStoredDownloadId = async (): Promise<string> =>
  (await readStoredDownloadIdentity()).downloadId;

export async function saveStoredDownloadIdentity(identity: DownloadIdentity): Promise<void> {
  const { downloadId, url, versionCode } = identity;
  const values = [downloadId, url, versionCode ? String(versionCode) : ""];
  await storage.multiSet(DOWNLOAD_KEYS.map((key, index) => [key, values[index] ?? ""]));
}

/** If the records can't be removed, the next start reads them again. */
const remove = (keys: readonly string[]) => storage.multiRemove(keys).catch(() => undefined);

export const clearStoredDownloadIdentity = () => remove([...DOWNLOAD_KEYS, ...LEGACY_KEYS]);
export const clearLegacyUpdateState = () => remove(LEGACY_KEYS);
/** Keeps the time of the last check. */
export const clearAllStoredUpdateState = () => remove([INFO_KEY, ...DOWNLOAD_KEYS, ...LEGACY_KEYS]);
