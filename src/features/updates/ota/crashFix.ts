import { useEffect, useState, useSyncExternalStore } from "react";
import { untilForeground } from "../../../platform/appState";
import { rollBackIfOnTrial } from "../../../platform/startApp";
import { afterWork } from "../../../services/workUnderWay";
import { otaController } from "./ota";
import { runOtaChecks } from "./runOtaChecks";

const REOPEN = "أغلق التطبيق من قائمة التطبيقات المفتوحة، ثم افتحه من جديد.";

/** Checks even if the last check was just now: a fix may have been published since. */
export const checkForFix = (trigger = "crash") => otaController.check({ trigger, force: true });

/** Restarts on a downloaded update, unless an order is open. Returns whether the app restarts. */
export const restartOnFix = () => otaController.apply();

/** Restarts on any update that it finds, once no order is open and the app is in the foreground. */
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

/** For the crash screen, as nothing else looks for updates then. Returns a text about the update for the agent. */
export function useCrashFix(): string {
  const [isStuck, setIsStuck] = useState(false);
  useEffect(() => {
    void afterWork()
      .then(rollBackIfOnTrial)
      .then((isLeft) => setIsStuck(!isLeft));
    return runOtaChecks(fixController);
  }, []);
  const { status, lastReason } = useSyncExternalStore(otaController.subscribe, otaController.snapshot);
  if (isStuck) return `تعذر تشغيل التحديث الأخير. ${REOPEN}`;
  if (status === "downloading") return "جارٍ تنزيل تحديث قد يحل المشكلة. أبقِ التطبيق مفتوحًا.";
  if (lastReason === "activation_failed") return `تم تنزيل تحديث قد يحل المشكلة. ${REOPEN}`;
  return "";
}
