/*
 * Connects three steps under one download id: apkDownload fetches the file, checkApk judges it,
 * and the installer opens it. Queries and installations first follow the download, which also
 * resumes a stopped one, and validate the file only once it is complete. Expected problems are
 * returned as codes instead of being thrown.
 */
import { isSideLoadingEnabledAsync, platformApiLevel } from "expo-device";
import { FileMode } from "expo-file-system";
import { buildSettings } from "../../buildSettings";
import { installedPackage } from "../../device";
import { checkApk, type ApkCheck } from "./checkApk";
import { openInstaller, openInstallPermission } from "./installer";
import { createApkDownload, apkFile } from "./apkDownload";

interface Download {
  downloadId: string;
}

interface Validation extends ApkCheck {
  sdkInt: number | null;
}

const applicationId = installedPackage.applicationId ?? buildSettings.applicationId;

const apkDownload = createApkDownload();

/** The last file that passed the check. No other app can write to it, so one check is enough while the app runs. */
let validated: (Download & { validation: Validation }) | null = null;

/**
 * The file must exist, so callers follow the download first. That also keeps a remembered result
 * from being used after its file was deleted, since the result itself isn't reset by a cleanup.
 */
async function validate(downloadId: string): Promise<Validation> {
  if (validated?.downloadId === downloadId) return validated.validation;
  const handle = apkFile(downloadId).open(FileMode.ReadOnly);
  try {
    const file = {
      size: handle.size ?? 0,
      // The handle has one position, so it is set before each read. Both steps are synchronous, so
      // overlapping reads can't mix up their offsets.
      read(offset: number, length: number) {
        handle.offset = offset;
        return handle.readBytes(length);
      },
    };
    const found = await checkApk(file, {
      applicationId,
      versionCode: Number(installedPackage.buildNumber),
      signerFingerprint: buildSettings.signerFingerprint,
    });
    const validation = { ...found, sdkInt: platformApiLevel };
    // A refusal isn't remembered, so a file that failed is checked again on the next call.
    if (validation.validForInstall) validated = { downloadId, validation };
    return validation;
  } finally {
    handle.close();
  }
}

/** Downloads newer APKs of the app while it runs, checks them, and opens them in Android's installer. */
export const SarvoApkDownloader = {
  async isAvailableAsync() {
    return true;
  },

  async enqueueAsync({ url }: { url: string }) {
    return { downloadId: await apkDownload.begin(url) };
  },

  async queryAsync({ downloadId }: Download) {
    const state = await apkDownload.follow(downloadId);
    // For an unknown download, state is null and spreading it adds nothing: the answer is just
    // exists: false and the id.
    if (state?.status !== "completed") return { exists: state !== null, downloadId, ...state };
    return { exists: true, downloadId, ...state, apkValidation: await validate(downloadId) };
  },

  async installAsync({ downloadId }: Download) {
    const state = await apkDownload.follow(downloadId);
    if (!state) {
      const code = "apk_file_missing";
      return { launched: false, code, validation: { validForInstall: false, code } };
    }
    if (state.status !== "completed") return { launched: false, code: "download_not_completed" };

    const validation = await validate(downloadId);
    const answer = { launched: false, code: validation.code, validation };
    if (!validation.validForInstall) return answer;
    // Asked after the check, so that the user isn't sent to grant a permission for a file that
    // can't be installed.
    if (!(await isSideLoadingEnabledAsync())) return { ...answer, requiresPermission: true };
    const launched = await openInstaller(apkFile(downloadId).contentUri);
    return launched ? { ...answer, launched } : { ...answer, code: "apk_installer_unavailable" };
  },

  async openUnknownSourcesSettingsAsync() {
    const opened = await openInstallPermission(applicationId);
    return { ok: opened, opened };
  },

  async cancelAsync({ downloadId }: Download) {
    // Cancelling an unknown download is no error; it just reports removed: 0.
    return { ok: true, removed: (await apkDownload.cancel(downloadId)) ? 1 : 0 };
  },

  async cleanupAsync({ keepDownloadId }: { keepDownloadId: string }) {
    // With an empty id, the kept name is ".apk", which no download has, so all files are deleted.
    return { ok: true, ...apkDownload.deleteOthers(keepDownloadId) };
  },
};
