/*
 * Defines the state that the updater publishes, along with the pieces it is built from. The
 * updater spreads `offeredApk` and `NO_DOWNLOAD` into its changes, so an offer can change without
 * touching the download, and the other way round.
 */
import type { ApkDiagnostics } from "./diagnostics";
import { emptyDownloadInfo, type DownloadInfo, type DownloadState } from "./downloadStatus";
import { getInstalledAppIdentity } from "../installedApp";
import { getExpectedApkSizeBytes, type UpdateInfo } from "./apkRules";

/** The APK updater's state, for the update bar and the settings. */
export interface AutoUpdateState {
  hasUpdate: boolean;
  updateInfo: UpdateInfo | null;
  downloadState: DownloadState;
  /** 0 to 1. */
  downloadProgress: number;
  downloadInfo: DownloadInfo;
  percent: number;
  /** A text for the user, or empty. */
  statusMessage: string;
  installBusy: boolean;
  apkDiagnostics: ApkDiagnostics | null;
  currentVersionCode: number;
  currentVersionName: string;
  /** 0 if the size is unknown. */
  expectedApkSizeBytes: number;
}

const { versionCode, versionName } = getInstalledAppIdentity();

/**
 * Resets these fields together, so that no old progress stays beside an idle state.
 */
export const NO_DOWNLOAD = {
  downloadState: "idle",
  downloadProgress: 0,
  percent: 0,
  downloadInfo: emptyDownloadInfo(),
} as const;

export const INITIAL_UPDATE_STATE: AutoUpdateState = {
  ...offeredApk(null),
  ...NO_DOWNLOAD,
  statusMessage: "",
  installBusy: false,
  apkDiagnostics: null,
  currentVersionCode: versionCode,
  currentVersionName: versionName,
};

/**
 * Sets the three offer fields together so they always agree; null gives no update and a size of 0.
 * Being a hoisted function, it can be used by the constant above.
 */
export function offeredApk(updateInfo: UpdateInfo | null) {
  return {
    hasUpdate: updateInfo !== null,
    updateInfo,
    expectedApkSizeBytes: getExpectedApkSizeBytes(updateInfo),
  };
}
