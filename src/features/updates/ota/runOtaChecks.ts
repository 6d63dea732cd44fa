/*
 * Connects the scheduler to the real app state, the health confirmation and the log, and returns
 * one function that undoes it all.
 */
import { isForeground, onAppStateChange } from "../../../platform/appState";
import { isOutsideDialogOpen } from "../../../platform/outsideDialogs";
import { confirmOtaHealth } from "./ota";
import { otaLog } from "./otaLog";
import { startOtaChecks, type CheckedController } from "./otaScheduler";

/** Looks for updates until the returned function is called. */
export function runOtaChecks(controller: CheckedController): () => void {
  const scheduler = startOtaChecks({
    controller,
    confirmHealth: confirmOtaHealth,
    onHealthFailure: () => otaLog("failure", { reason: "health_confirmation_failed" }),
    isActive: isForeground,
    // A return while an outside dialog is open makes a foreground check, and the deferred update
    // waits on.
    mayRestart: () => !isOutsideDialogOpen(),
    log: otaLog,
  });
  const stopListening = onAppStateChange(scheduler.onAppStateChange);
  return () => {
    scheduler.stop();
    stopListening();
  };
}
