import { useEffect, useEffectEvent } from "react";
import { appEvents } from "../../../lib/appEvents";
import { createStore } from "../../../lib/store";
import type { ApkCheckOutcome } from "../apk/apkUpdater";
import { otaController, otaUpdates } from "../ota/ota";
import type { OtaCheckResult } from "../ota/otaControllerTypes";
import { MANUAL_UPDATE_CHECK_EVENT } from "../updateEvents";

export interface ManualUpdateSnapshot {
  status: "idle" | "checking" | "available" | "none" | "error";
  message: string;
}

const IDLE: ManualUpdateSnapshot = { status: "idle", message: "" };
const CHECKING: ManualUpdateSnapshot = {
  status: "checking",
  message: "جارٍ فحص تحديثات التطبيق والتحديثات السريعة…",
};
const CHECKING_APK: ManualUpdateSnapshot = { status: "checking", message: "جارٍ فحص تحديثات التطبيق…" };
const AVAILABLE: ManualUpdateSnapshot = {
  status: "available",
  message: "يوجد تحديث متاح في الشاشة الرئيسية.",
};
const NONE: ManualUpdateSnapshot = { status: "none", message: "أنت تستخدم أحدث التحديثات المتاحة." };
const FAILED: ManualUpdateSnapshot = {
  status: "error",
  message: "تعذر إكمال فحص التحديثات. تحقق من الاتصال وحاول مجددًا.",
};
const HALF_FAILED: ManualUpdateSnapshot = {
  status: "error",
  message: "يوجد تحديث متاح، وتعذر إكمال فحص بقية التحديثات. حاول مجددًا.",
};

/** This build gets no updates except as an APK, or the published one isn't for it. The check itself didn't fail. */
const NOT_FOR_THIS_BUILD: unknown[] = ["unavailable", "blocked"] satisfies OtaCheckResult["status"][];

interface Checks {
  /** Returns a status text. */
  checkApk: () => unknown;
  checkOta: () => Promise<OtaCheckResult> | OtaCheckResult;
  /** False if the build can't download updates without an APK. The messages then don't mention them. */
  downloadsUpdates?: boolean;
}

/** One check of both kinds of update, with one message about them. */
export function createManualUpdateCoordinator({ checkApk, checkOta, downloadsUpdates = true }: Checks) {
  const { snapshot, subscribe, update } = createStore<ManualUpdateSnapshot>(IDLE);
  let running: Promise<ManualUpdateSnapshot> | null = null;
  let latestRun = 0;

  async function check(): Promise<ManualUpdateSnapshot> {
    const run = ++latestRun;
    update(downloadsUpdates ? CHECKING : CHECKING_APK);
    const attempt = (look: () => unknown) =>
      Promise.resolve()
        .then(look)
        .catch(() => "error");
    const [apk, ota] = await Promise.all([
      attempt(checkApk),
      attempt(async () => outcomeOf(await checkOta())),
    ]);
    if (run === latestRun) update(summarize(NOT_FOR_THIS_BUILD.includes(ota) ? [apk] : [apk, ota]));
    return snapshot();
  }

  return {
    snapshot,
    subscribe,
    /** Callers that ask during a check get its outcome. */
    run(): Promise<ManualUpdateSnapshot> {
      running ??= check().finally(() => {
        running = null;
      });
      return running;
    },
    /** A running check then ends without a message. */
    clear(): void {
      latestRun += 1;
      update(IDLE);
    },
  };
}

/** The home tab says that this update needs a newer APK, so the message must not say that there is none. */
const outcomeOf = ({ status, reason }: OtaCheckResult) => (reason === "apk_required" ? "available" : status);

function summarize(outcomes: unknown[]): ManualUpdateSnapshot {
  const isFound = outcomes.includes("available");
  const isComplete = outcomes.every((outcome) => outcome === "available" || outcome === "none");
  if (!isComplete) return isFound ? HALF_FAILED : FAILED;
  return isFound ? AVAILABLE : NONE;
}

type ApkCheck = () => Promise<ApkCheckOutcome>;

let apkCheck: ApkCheck | null = null;

/** Returns the function that removes the check. */
export function registerManualApkCheck(check: ApkCheck): () => void {
  apkCheck = check;
  return () => {
    if (apkCheck === check) apkCheck = null;
  };
}

export const manualUpdateState = createManualUpdateCoordinator({
  checkApk: () => apkCheck?.() ?? "unavailable",
  checkOta: () => otaController.check({ trigger: "manual", force: true }),
  downloadsUpdates: otaUpdates.isEnabled,
});

/** Adds the APK updater's check to the manual one, which the app's menu starts with an event. */
export function useManualUpdateCheck(check: (force: boolean) => Promise<ApkCheckOutcome>): void {
  const checkNow = useEffectEvent(() => check(true));
  useEffect(() => {
    const unregister = registerManualApkCheck(() => checkNow());
    const stopListening = appEvents.on(MANUAL_UPDATE_CHECK_EVENT, () => void manualUpdateState.run());
    return () => {
      stopListening();
      unregister();
    };
  }, []);
}
