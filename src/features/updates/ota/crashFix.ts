import { useEffect, useState, useSyncExternalStore } from "react";
import { untilForeground } from "../../../platform/appState";
import { leaveScriptsOnTrial } from "../../../platform/startScripts";
import { afterWork } from "../../../services/workUnderWay";
import { otaController } from "./ota";
import { runOtaChecks } from "./runOtaChecks";

const REOPEN = "أغلق التطبيق من قائمة التطبيقات المفتوحة، ثم افتحه من جديد.";

/** Whenever the last look was: what has just crashed may have been fixed since. */
export const checkForFix = (trigger = "crash") => otaController.check({ trigger, force: true });

/** Restarts on what was found, if anything was and no order is open. Tells whether it does. */
export const restartOnFix = () => otaController.apply();

/** Restarts on whatever it finds, once nothing is open any more and the person is there to see it. */
const fixController = {
  ...otaController,
  async check(trigger: string): Promise<void> {
    const { status } = await checkForFix(trigger);
    if (status !== "available") return;
    await afterWork();
    await untilForeground();
    await otaController.apply({ automatic: true });
  },
};

/** For the crash screen, beside which nothing else looks for new scripts. Returns what to tell about them. */
export function useCrashFix(): string {
  const [isStuck, setIsStuck] = useState(false);
  useEffect(() => {
    void afterWork()
      .then(leaveScriptsOnTrial)
      .then((isLeft) => setIsStuck(!isLeft));
    return runOtaChecks(fixController);
  }, []);
  const { status, lastReason } = useSyncExternalStore(otaController.subscribe, otaController.snapshot);
  if (isStuck) return `تعذر تشغيل التحديث الأخير. ${REOPEN}`;
  if (status === "downloading") return "جارٍ تنزيل تحديث قد يحل المشكلة. أبقِ التطبيق مفتوحًا.";
  if (lastReason === "activation_failed") return `تم تنزيل تحديث قد يحل المشكلة. ${REOPEN}`;
  return "";
}
