/*
 * Keeps the state of one update in a store and takes it as far as the restart. createOtaCheck gets
 * the same store for its checks; later and apply act only while the status there is ready or
 * deferred, and a postponed or failed restart puts one of these two back. apply stages the update
 * in the recovery module, pauses the storage and then reloads, in this order.
 */
import { createStore } from "../../../lib/store";
import { pauseBeforeRestart } from "../../../platform/pauseBeforeRestart";
import { afterWork, isWorkUnderWay } from "../../../services/workUnderWay";
import { createOtaCheck } from "./otaCheck";
import type { OtaControllerOptions, OtaControllerSnapshot } from "./otaControllerTypes";

const WORK_FIRST = "لديك عملية قيد التنفيذ. انتظر حتى تظهر نتيجتها، ثم طبّق التحديث.";
const RESTART_FAILED = "تعذر إعادة التشغيل الآن. يمكنك المحاولة مجددًا أو اختيار لاحقًا.";

/** Looks for an update, has expo-updates download it, and restarts the app on it now or later. */
export function createOtaController(options: OtaControllerOptions) {
  const { engine, recovery, storage, log } = options;
  const store = createStore<OtaControllerSnapshot>({
    status: "idle",
    pointer: null,
    message: "",
    nextCheckAt: null,
    lastAttempt: null,
    lastReason: "",
    phase: "",
    failures: 0,
  });
  const { snapshot, subscribe, update } = store;
  const check = createOtaCheck(options, store);
  let isApplying = false;

  const holdsCandidate = () => ["ready", "deferred"].includes(snapshot().status);
  const candidateId = () => snapshot().pointer?.updateId ?? "";

  /** The update waits for the next return to the app. */
  function later(): boolean {
    if (!holdsCandidate()) return false;
    update({ status: "deferred", message: "" });
    log("deferred", { reason: "user_chose_next_launch", updateId: candidateId() });
    return true;
  }

  /** Restarts the app, but not during a payment. */
  async function apply({ automatic = false } = {}): Promise<boolean> {
    if (isApplying || !holdsCandidate()) return false;
    const keep = (message: string, lastReason: string) => {
      update({ status: automatic ? "deferred" : "ready", message, lastReason });
      return false;
    };
    const waitForWork = () => {
      // Clears the hint when the work ends, but only if it is still the one showing, so that a
      // RESTART_FAILED set meanwhile stays.
      void afterWork().then(() => snapshot().message === WORK_FIRST && update({ message: "" }));
      return keep(WORK_FIRST, "work_under_way");
    };
    if (isWorkUnderWay()) return waitForWork();
    isApplying = true;
    const updateId = candidateId();
    update({ status: "applying", message: "" });
    // Does nothing until the pause has succeeded, so the catch can call it whichever step failed.
    let resumeStorage = () => {};
    try {
      await recovery?.stageActivationAsync(updateId);
      resumeStorage = await pauseBeforeRestart(storage);
      // Asked again because work may have begun during the two awaits. The app then goes on
      // running, so its storage must be resumed first.
      if (isWorkUnderWay()) {
        resumeStorage();
        return waitForWork();
      }
      log("activation_requested", { runtimeVersion: engine.runtimeVersion, updateId, source: "r2" });
      await engine.reloadAsync?.();
      return true;
    } catch {
      resumeStorage();
      log("failure", { reason: "activation_failed", updateId });
      return keep(RESTART_FAILED, "activation_failed");
    } finally {
      isApplying = false;
    }
  }

  return { snapshot, subscribe, check, later, apply };
}

export type OtaController = ReturnType<typeof createOtaController>;
