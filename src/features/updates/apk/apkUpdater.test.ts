/*
 * Drives the updater through whole user journeys: offering, downloading, installing, replacing and
 * withdrawing an APK. The announcement comes from a mocked `fetch` that returns `release`, and the
 * phone's side from the web downloader, whose behaviour is switched through the sandbox settings.
 * What the updater does is read mainly from its state event, whose latest payload lands in the
 * shared `state`. Time is faked, so each test has to advance the clock before downloads and polls
 * can move on.
 */
import { storage } from "../../../platform/storage";
import { SarvoApkDownloader } from "../../../platform/native/SarvoApkDownloader.web";
import { changeSandboxSettings } from "../../../platform/web/sandboxControls";
import { isOutsideDialogOpen } from "../../../platform/outsideDialogs";
import { appEvents } from "../../../lib/appEvents";
import { beginWork } from "../../../services/workUnderWay";
import { AUTO_UPDATE_STATE_EVENT } from "../updateEvents";
import { getInstalledAppIdentity } from "../installedApp";
import type { AutoUpdateState } from "./autoUpdateState";
import { createApkUpdater } from "./apkUpdater";

/**
 * Its version has to be higher than the installed one, or nothing would be offered.
 */
const RELEASE = { versionCode: 58, apkUrl: "https://content.sarvo.example/sarvo-58.apk" };

let release: object;
let state: AutoUpdateState;
let updaters: ReturnType<typeof createApkUpdater>[] = [];

/** Starts the app again. The phone's records and downloads are still there. */
function startApp() {
  // An earlier updater that still ran would go on sending events, and `state` would mix two apps.
  updaters.forEach((updater) => updater.stop());
  const updater = createApkUpdater();
  updaters.push(updater);
  return updater;
}

/** Advances the clock until the state has the expected values. */
async function reaches(expected: Partial<AutoUpdateState>) {
  // Compares with `Object.is`, so expected values must be primitives. `state` is looked up on each
  // call because every event replaces it.
  const isReached = () =>
    Object.entries(expected).every(([field, value]) => Object.is(Reflect.get(state, field), value));
  // Gives up after 100 steps of 100 ms, which is 10 seconds of faked time. The async timer call
  // also lets pending promises settle between steps.
  for (let step = 0; step < 100 && !isReached(); step += 1) {
    await jest.advanceTimersByTimeAsync(100);
  }
  expect(state).toMatchObject(expected);
}

/**
 * Builds a new object, so `RELEASE` stays as it is for the next test. The mocked `fetch` reads
 * `release` when called, so the next check sees the change.
 */
const publish = (change: object) => (release = { ...release, ...change });

appEvents.on(AUTO_UPDATE_STATE_EVENT, (payload) => (state = payload as AutoUpdateState));

beforeEach(async () => {
  jest.useFakeTimers();
  localStorage.clear();
  await storage.multiRemove(await storage.getAllKeys());
  release = RELEASE;
  // Makes a new response for each call, as a response body can be read only once.
  jest.spyOn(globalThis, "fetch").mockImplementation(async () => Response.json(release));
});

afterEach(() => {
  updaters.forEach((updater) => updater.stop());
  updaters = [];
  jest.restoreAllMocks();
  jest.useRealTimers();
});

/**
 * The restore and check must come first, because "start" does nothing until an APK is offered.
 * `act` returns at once, so its effects are awaited through the state.
 */
async function downloadWhole(updater: ReturnType<typeof createApkUpdater>) {
  await updater.restoreAndCheck();
  updater.act("start");
  await reaches({ downloadState: "downloading" });
  await reaches({ downloadState: "completed", percent: 100 });
}

it("offers a newer APK, follows its download and opens the installer", async () => {
  const updater = startApp();
  await updater.restoreAndCheck();
  expect(state).toMatchObject({ hasUpdate: true, downloadState: "idle", statusMessage: "يوجد تحديث جديد." });
  await downloadWhole(updater);
  updater.act("install");
  await reaches({ installBusy: false, statusMessage: "تم فتح مثبت Android. أكمل التثبيت من النافذة." });
  expect(isOutsideDialogOpen()).toBe(true);
});

it("doesn't offer the APK again that was installed", async () => {
  await downloadWhole(startApp());
  const { versionCode } = getInstalledAppIdentity();
  // Makes the stored APK as old as the installed app, as after a successful update. The first
  // check is less than a day old, so the second start doesn't ask for the release again.
  await storage.setItem("@sarvo_native_update_info", JSON.stringify({ ...RELEASE, versionCode }));
  await startApp().restoreAndCheck();
  expect(state).toMatchObject({ hasUpdate: false, statusMessage: "" });
});

it("doesn't open the installer during a payment", async () => {
  const install = jest.spyOn(SarvoApkDownloader, "installAsync");
  const updater = startApp();
  await downloadWhole(updater);
  const endWork = beginWork();
  updater.act("install");
  // Gives the installer time to open, so that the next line doesn't pass merely because it looked
  // too early.
  await jest.advanceTimersByTimeAsync(500);
  expect(install).not.toHaveBeenCalled();
  expect(document.body.textContent).toContain("لديك عملية قيد التنفيذ");

  endWork();
  // The same press works now, which shows that the refused one left no installation marked as
  // running.
  updater.act("install");
  await reaches({ statusMessage: "تم فتح مثبت Android. أكمل التثبيت من النافذة." });
});

it("checks once a day, and at any time if the user asks for it", async () => {
  const updater = startApp();
  expect(await updater.checkAllUpdates()).toBe("available");
  expect(await updater.checkAllUpdates()).toBe("skipped");
  // A forced check that overlaps a timed one must get its own answer, not the other's "skipped".
  const outcomes = await Promise.all([updater.checkAllUpdates(), updater.checkAllUpdates(true)]);
  expect(outcomes).toEqual(["skipped", "available"]);
});

it("keeps a finished download while its status can't be read", async () => {
  const enqueue = jest.spyOn(SarvoApkDownloader, "enqueueAsync");
  await downloadWhole(startApp());

  changeSandboxSettings({ apkDownload: "query-fails" });
  const updater = startApp();
  await updater.restoreAndCheck();
  changeSandboxSettings({ apkDownload: "" });
  await updater.restoreAndCheck();
  expect(state.downloadState).toBe("completed");
  // One call in total means that neither start of the app downloaded the file a second time.
  expect(enqueue).toHaveBeenCalledTimes(1);
});

it("keeps a finished download if the user presses the bar while it is still being checked", async () => {
  const enqueue = jest.spyOn(SarvoApkDownloader, "enqueueAsync");
  await downloadWhole(startApp());

  changeSandboxSettings({ apkDownload: "slow-query" });
  const updater = startApp();
  // Not awaited, because the press below has to happen while the slow status query is still open.
  void updater.restoreAndCheck();
  await reaches({ hasUpdate: true, downloadState: "idle" });
  updater.act("start");
  await reaches({ downloadState: "downloading" });
  await reaches({ downloadState: "completed" });
  expect(enqueue).toHaveBeenCalledTimes(1);
});

it("offers the APK again after its download was cancelled in the notification", async () => {
  const updater = startApp();
  await updater.restoreAndCheck();
  updater.act("start");
  await reaches({ statusMessage: "جاري تنزيل التحديث بالخلفية." });
  // Makes sure that the 0 expected at the end comes from the cancellation and not from a download
  // that never moved.
  expect(state.percent).toBeGreaterThan(0);
  changeSandboxSettings({ apkDownload: "cancelled" });
  await reaches({ hasUpdate: true, downloadState: "idle", percent: 0 });
});

it("keeps a new download if the bar is pressed again before the reply about the failed one arrives", async () => {
  const updater = startApp();
  await updater.restoreAndCheck();
  updater.act("start");
  await reaches({ downloadState: "downloading" });
  changeSandboxSettings({ apkDownload: "failed:file_error" });
  await reaches({ downloadState: "error" });

  // Kept before the spy replaces it, otherwise the mock would call itself.
  const answer = SarvoApkDownloader.queryAsync;
  jest.spyOn(SarvoApkDownloader, "queryAsync").mockImplementation(async (download) => {
    await new Promise((resolve) => setTimeout(resolve, 2000));
    return answer(download);
  });
  updater.act("start");
  await reaches({ downloadState: "downloading" });
  // Pressed right after the start was shown, when the id found may still be that of the failed
  // download.
  updater.act("background");
  await reaches({ statusMessage: "بدأ التنزيل، ويستمر ما دام التطبيق مفتوحًا." });
  changeSandboxSettings({ apkDownload: "" });
  await reaches({ downloadState: "completed" });
});

it("replaces the download of an older APK, and deletes everything once no APK is offered", async () => {
  const cancel = jest.spyOn(SarvoApkDownloader, "cancelAsync");
  const updater = startApp();
  await downloadWhole(updater);
  publish({ versionCode: 59, apkUrl: "https://content.sarvo.example/sarvo-59.apk" });
  await updater.checkAllUpdates(true);
  // The stored download belongs to 58 while 59 is offered, so it is cancelled once and the state
  // returns to idle.
  expect(cancel).toHaveBeenCalledTimes(1);
  expect(state).toMatchObject({ downloadState: "idle", updateInfo: { versionCode: 59 } });

  publish({ RC: 0 });
  expect(await updater.checkAllUpdates(true)).toBe("none");
  expect(state).toMatchObject({ hasUpdate: false, statusMessage: "" });
});
