import { useEffect, useSyncExternalStore } from "react";
import { untilForeground } from "../../../platform/appState";
import { afterWork } from "../../../services/workUnderWay";
import { otaController } from "./ota";
import { runOtaChecks } from "./runOtaChecks";

/** Whenever the last look was: what has just crashed may have been mended since. */
export const lookForMend = (trigger = "crash") => otaController.check({ trigger, force: true });

/** Restarts on whatever it finds, once nothing is open any more and the person is there to see it. */
const mendingController = {
  ...otaController,
  async check(trigger: string): Promise<void> {
    const { status } = await lookForMend(trigger);
    if (status !== "available") return;
    await afterWork();
    await untilForeground();
    await otaController.apply({ automatic: true });
  },
};

/** For the crash screen, beside which nothing else looks for new scripts. Returns what to tell about them. */
export function useMend(): string {
  useEffect(() => runOtaChecks(mendingController), []);
  const { status, lastReason } = useSyncExternalStore(otaController.subscribe, otaController.snapshot);
  if (status === "downloading") return "جارٍ تنزيل تحديث قد يحل المشكلة. أبقِ التطبيق مفتوحًا.";
  if (lastReason === "activation_failed") {
    return "تم تنزيل تحديث قد يحل المشكلة. أغلق التطبيق من قائمة التطبيقات المفتوحة، ثم افتحه من جديد.";
  }
  return "";
}
