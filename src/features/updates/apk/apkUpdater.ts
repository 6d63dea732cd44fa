/*
 * Holds the APK updater's state and changes it in answer to the announcement, the stored records
 * and the user's presses. Every change of the store goes out as an event. A restore brings back
 * the stored offer and its download, while a check asks for the current release and then offers or
 * withdraws an APK; both change the records in one serial queue. Starting and resetting a download
 * go through the gate instead. Its epoch tells a waiting restore or offer that it was overtaken
 * and must stop.
 */
import { appEvents } from "../../../lib/appEvents";
import { createSerialQueue } from "../../../lib/serialQueue";
import { createSingleFlight } from "../../../lib/singleFlight";
import { createStore } from "../../../lib/store";
import type { Values } from "../../../lib/values";
import { showAlert } from "../../../platform/alert";
import { isWorkUnderWay } from "../../../services/workUnderWay";
import { createCheckFlight } from "../checkFlight";
import { AUTO_UPDATE_STATE_EVENT } from "../updateEvents";
import {
  enqueueSarvoApkDownloadAsync,
  openAndroidApkInstaller,
  openUnknownAppSourcesSettings,
  querySarvoApkDownloadAsync,
} from "./apkDownloader";
import { INITIAL_UPDATE_STATE, NO_DOWNLOAD, offeredApk, type AutoUpdateState } from "./autoUpdateState";
import { apkDownloadDiagnostics } from "./diagnostics";
import { createUpdateDownloadGate } from "./downloadGate";
import { LEAVING_TEXT } from "./downloadStatus";
import { createFollowedDownload } from "./followedDownload";
import { getInstalledAppIdentity } from "../installedApp";
import { executeAndroidUpdateInstall, type InstallOutcome } from "./installStep";
import {
  getCurrentAndroidAbi,
  isStoredUpdateCompatible,
  isValidApkUrl,
  normalizeResolvedUpdateInfo,
} from "./apkRules";
import { prepareAndroidApkDownload } from "./prepareDownload";
import { resolveAndroidAppUpdate } from "./releaseManifest";
import {
  clearAllStoredUpdateState,
  clearLegacyUpdateState,
  clearStoredDownloadIdentity,
  getStoredDownloadId,
  hasStoredUpdateInfo,
  isDownloadOf,
  markTimedUpdateCheck,
  readStoredDownloadIdentity,
  readStoredUpdateState,
  saveStoredDownloadIdentity,
  saveStoredUpdateInfo,
  shouldSkipTimedUpdateCheck,
} from "./storedUpdate";

const CHECK_INTERVAL_MS = 24 * 60 * 60 * 1000;

/**
 * "available" is also the answer while a download is being started or reset, and "error" covers
 * anything thrown during a check.
 */
export type ApkCheckOutcome = "available" | "none" | "error" | "skipped";

/**
 * Read once when the module loads. The installed version can't change under the running app, since
 * Android closes it to replace it.
 */
const abi = getCurrentAndroidAbi();
const { versionCode: currentVersionCode, applicationId } = getInstalledAppIdentity();

/** Offers newer APKs of the app, has the phone download them, and opens Android's installer. */
export function createApkUpdater() {
  const { snapshot, subscribe, update } = createStore<AutoUpdateState>(INITIAL_UPDATE_STATE);
  const publish = () => appEvents.emit(AUTO_UPDATE_STATE_EVENT, snapshot());
  const stopPublishing = subscribe(publish);

  const show = (state: Partial<AutoUpdateState>) => {
    // `percent` is derived from the progress here, so the two can't drift apart: 0.426 gives 43. A
    // change without progress keeps the current one, and a `percent` passed in is overwritten.
    const { downloadProgress = snapshot().downloadProgress } = state;
    update({ ...state, percent: Math.round(downloadProgress * 100) });
  };
  // Shared with the followed download, so that both go by the same epoch.
  const gate = createUpdateDownloadGate();
  const download = createFollowedDownload({ gate, show });
  const shareRestore = createSingleFlight();
  // Marks "skipped" as an outcome that must not answer a forced check running at the same time.
  const checkAlone = createCheckFlight<ApkCheckOutcome>((outcome) => outcome === "skipped");
  /** A restore and a check that has found an APK read and write the same records, so they run one after the other. */
  const inTurn = createSerialQueue();
  let isInstalling = false;

  /** For code that reads and then writes: `isCurrent` is false if a download was started or reset meanwhile. */
  function captureDownload() {
    // Copies the epoch as it is now, while the returned function reads the gate's live values. A
    // busy gate counts as overtaken even if the epoch is still the same.
    const { epoch } = gate;
    return { isCurrent: () => !gate.busy && gate.epoch === epoch };
  }

  // After a restart no download is active yet, so the id comes from the stored record.
  const activeOrStoredId = async () => download.activeId || (await getStoredDownloadId());

  function restoreSavedUpdateState(): Promise<void> {
    // The sharing lies outside the queue, so a call made while a restore is still waiting joins it
    // and doesn't queue another.
    return shareRestore("restore", () => inTurn(restore));
  }

  async function restore(): Promise<void> {
    const found = captureDownload();
    if (!found.isCurrent()) return;
    const { savedInfo: info, savedDownloadId, savedUrl, savedVersionCode } = await readStoredUpdateState();
    if (!found.isCurrent()) return;
    // Also true once the stored APK has been installed: stored 58 isn't higher than installed 58,
    // so the records and files go.
    if (!info || !isStoredUpdateCompatible(info, { currentVersionCode, applicationId })) {
      await clearAllUpdateState();
      return;
    }
    // Shown before the phone is asked about the download, so a slow query doesn't hold back the
    // offer.
    show({ ...offeredApk(info), statusMessage: "يوجد تحديث جاهز." });
    const identity = { downloadId: savedDownloadId, url: savedUrl, versionCode: savedVersionCode };
    if (!isDownloadOf(identity, info)) {
      await download.cancel(savedDownloadId);
      // Cancelling takes time. If the user has started a download meanwhile, going back to the
      // plain offer would hide it.
      if (found.isCurrent()) await download.offerAgain();
    } else if (await download.refresh(savedDownloadId)) {
      // Runs only if `refresh` answers with true, and spares the file of this download.
      await download.cleanup(savedDownloadId);
    }
  }

  async function clearAllUpdateState(): Promise<void> {
    // The id has to be read before the next step deletes the record that holds it.
    await download.cancel(await activeOrStoredId());
    await clearAllStoredUpdateState();
    await download.cleanup();
    download.forget();
    show({ ...offeredApk(null), ...NO_DOWNLOAD, statusMessage: "" });
  }

  function checkAllUpdates(force = false): Promise<ApkCheckOutcome> {
    return checkAlone(force, async () => {
      try {
        if (!force && (await shouldSkipTimedUpdateCheck(CHECK_INTERVAL_MS))) return "skipped";
        return await checkNativeApkUpdate();
      } catch {
        // A failure becomes an outcome, so callers needn't catch it.
        return "error";
      } finally {
        // Listeners get the current state after a check even if it was skipped or changed nothing.
        publish();
      }
    });
  }

  /** Changes nothing while a download is being started or reset, as that uses the same records. */
  async function checkNativeApkUpdate(): Promise<ApkCheckOutcome> {
    if (gate.busy) return "available";
    const answer = await resolveAndroidAppUpdate({
      currentVersionCode,
      abi,
      expectedPackageName: applicationId,
    });
    // Asked again, because the user may have pressed the bar during the network request.
    if (gate.busy) return "available";
    if (answer.status === "error") return "error";
    // Reached only with a usable answer. After a failed request the next timed check therefore
    // needn't wait 24 hours.
    await markTimedUpdateCheck();
    // Only the record changes are queued. The request above stays outside, so a slow network
    // doesn't block a restore.
    return inTurn(() => (answer.candidate ? offerUpdate(answer.candidate) : withdrawUpdate()));
  }

  async function offerUpdate(candidate: Values): Promise<"available"> {
    const found = captureDownload();
    // The phone's own processor family is filled in if the announcement names none.
    const info = normalizeResolvedUpdateInfo(candidate, abi);
    const identity = await readStoredDownloadIdentity();
    const isDownloading = isDownloadOf(identity, info);
    if (!found.isCurrent()) return "available";
    // The stored download is for another APK, such as 58 when 59 is offered. It is cancelled and
    // its record cleared before the new offer is saved.
    if (identity.downloadId && !isDownloading) {
      await download.cancel(identity.downloadId);
      await clearStoredDownloadIdentity();
      download.forget();
    }
    await saveStoredUpdateInfo(info);
    await clearLegacyUpdateState();
    // A download started during the writes has already set its own state, which must stay.
    if (!found.isCurrent()) return "available";
    show(offeredApk(info));
    if (!isDownloading) await download.offerAgain();
    else if (await download.refresh(identity.downloadId)) await download.cleanup(identity.downloadId);
    return "available";
  }

  async function withdrawUpdate(): Promise<"none"> {
    // Before a restore the state shows no offer although one may be stored, so the records are
    // asked too.
    if (snapshot().hasUpdate || (await hasStoredUpdateInfo())) {
      await clearAllUpdateState();
    } else {
      await clearLegacyUpdateState();
      await download.cleanup();
    }
    return "none";
  }

  async function startDownload(): Promise<void> {
    const { updateInfo: info, downloadState } = snapshot();
    if (!info?.apkUrl || downloadState === "downloading") return;
    const fail = (statusMessage: string) => show({ downloadState: "error", statusMessage });
    // Refusals come before the gate, so they leave the epoch and a followed download untouched.
    if (!isValidApkUrl(info.apkUrl)) return fail("رابط التحديث غير صالح.");
    if (!(await download.isAvailable())) return fail("مكوّن تنزيل التحديث غير متاح في هذه النسخة.");

    await gate.action(async () => {
      // Makes earlier captures outdated, so a restore or offer that is still waiting won't
      // overwrite this start.
      gate.invalidate();
      download.stopPolling();
      // Shown before the preparation, so that a further press returns at the check for
      // "downloading".
      show({ downloadState: "downloading", statusMessage: "جاري تجهيز تنزيل التحديث..." });
      try {
        const prepared = await prepareAndroidApkDownload({
          info,
          storage: {
            read: readStoredDownloadIdentity,
            save: saveStoredDownloadIdentity,
            clear: clearStoredDownloadIdentity,
          },
          native: {
            query: querySarvoApkDownloadAsync,
            cancel: download.cancel,
            cleanup: download.cleanup,
            enqueue: enqueueSarvoApkDownloadAsync,
          },
        });
        if (prepared.reused) {
          // The preparation has already queried this download, so its status is shown directly; it
          // may even be complete.
          download.apply(prepared.downloadId, prepared.status);
        } else {
          const statusMessage = "بدأ التنزيل، ويستمر ما دام التطبيق مفتوحًا.";
          // A new download starts from zero, and the details of an earlier failure no longer
          // apply.
          show({ ...NO_DOWNLOAD, downloadState: "downloading", apkDiagnostics: null, statusMessage });
          download.poll(prepared.downloadId);
        }
      } catch {
        // The state is now "error" and not "downloading", so the user can press start again.
        fail("تعذر بدء التنزيل. تحقق من الشبكة وحاول مرة أخرى.");
      }
    });
  }

  /** The download continues in any case. This only shows that, and follows the download. */
  async function continueInBackground(): Promise<void> {
    const downloadId = await activeOrStoredId();
    if (!downloadId) return;
    show({ statusMessage: LEAVING_TEXT });
    download.poll(downloadId);
  }

  // Leaves the offer itself in place, so the same APK can be downloaded again right away.
  function resetDownload(): Promise<void> {
    return gate.reset(async () => {
      await download.cancel(await activeOrStoredId());
      await clearStoredDownloadIdentity();
      await download.cleanup();
      download.forget();
      const statusMessage = "جاهز لتنزيل التحديث من البداية.";
      show({ ...NO_DOWNLOAD, apkDiagnostics: null, statusMessage });
    });
  }

  async function installApk(): Promise<void> {
    const downloadId = await activeOrStoredId().catch(() => "");
    // Checked after the wait. From here until the flag is set nothing is awaited, so two quick
    // presses can't both get through.
    if (isInstalling) return;
    // Android closes the app to replace it.
    if (isWorkUnderWay()) {
      showAlert("لديك عملية قيد التنفيذ", "انتظر حتى تظهر نتيجتها، ثم ثبّت التحديث.");
      return;
    }
    isInstalling = true;
    const statusMessage = "جارٍ التحقق من ملف التحديث...";
    show({ installBusy: true, downloadState: "completed", statusMessage });
    try {
      const outcome = await executeAndroidUpdateInstall({
        platform: "android",
        isDownloaderAvailable: download.isAvailable,
        downloadId,
        openInstaller: openAndroidApkInstaller,
      });
      // Without diagnostics in the outcome nothing is spread, and the details shown before stay.
      show({
        downloadState: outcome.downloadState,
        statusMessage: outcome.statusMessage,
        ...(outcome.diagnostics && { apkDiagnostics: apkDownloadDiagnostics(outcome.diagnostics) }),
      });
      showInstallOutcome(outcome);
    } finally {
      // Released even if the installation throws, otherwise the button would stay dead until a
      // restart.
      isInstalling = false;
      show({ installBusy: false });
    }
  }

  // Starting and resuming are the same, since the preparation finds out whether a stored download
  // can be used again.
  const actions: ReadonlyMap<unknown, () => Promise<void>> = new Map([
    ["start", startDownload],
    ["resume", startDownload],
    ["pause", continueInBackground],
    ["background", continueInBackground],
    ["reset", resetDownload],
    ["install", installApk],
  ]);

  return {
    publish,
    checkAllUpdates,
    /** Called at the start and on every return to the app. Also repeats what has failed before. */
    async restoreAndCheck(): Promise<void> {
      try {
        // Comes first, so that the check finds the stored offer already shown. If it throws, the
        // check is left out until the next call.
        await restoreSavedUpdateState();
        await checkAllUpdates();
      } catch (error) {
        console.warn("The stored update could not be read:", error);
      }
    },
    act(action: unknown): void {
      // An unknown action finds no entry, and the optional call then skips the `catch` as well.
      actions
        .get(action)?.()
        .catch((error: unknown) => console.warn("The update could not be handled:", error));
    },
    stop(): void {
      // Events end first, so nothing that changes while the download is stopped is sent.
      stopPublishing();
      download.stop();
    },
  };
}

/**
 * Other kinds open no dialog; their message appears only in the state.
 */
function showInstallOutcome({ kind, statusMessage }: InstallOutcome): void {
  if (kind === "permission") {
    showAlert(
      "السماح بتثبيت التحديث",
      "Android يحتاج إذنًا لتثبيت ملف التحديث من Sarvo. فعّل السماح ثم ارجع واضغط تثبيت مرة أخرى.",
      [
        { text: "لاحقًا", style: "cancel" },
        { text: "فتح الإعدادات", onPress: () => void openUnknownAppSourcesSettings() },
      ],
    );
  }
  if (kind === "invalid_apk") showAlert("تعذر تثبيت التحديث", statusMessage);
  if (kind === "installer_error" || kind === "unavailable") showAlert("تعذر فتح التثبيت", statusMessage);
}
