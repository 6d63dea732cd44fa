import { useEffect } from "react";
import { useApp } from "../../../frame/AppContext";
import { isForeground, onAppStateChange } from "../../../platform/appState";
import { isOutsideDialogOpen } from "../../../platform/outsideDialogs";
import { confirmOtaHealth, isUnhealthyStartupWanted, noteOtaPresence, otaController } from "./ota";
import { otaLog } from "./otaLog";
import { startOtaChecks } from "./otaScheduler";

/** Looks for new scripts while the app runs. Draws nothing. */
export function OtaEngine() {
  const { appReady } = useApp();
  useEffect(() => {
    if (!appReady) {
      otaLog("scheduler_waiting", { reason: "app_not_ready" });
      return undefined;
    }
    const scheduler = startOtaChecks({
      controller: otaController,
      confirmHealth: confirmOtaHealth,
      onHealthFailure: () => otaLog("failure", { reason: "health_confirmation_failed" }),
      isActive: isForeground,
      mayRestart: () => !isOutsideDialogOpen(),
      log: otaLog,
    });
    const stopListening = onAppStateChange((state) => {
      noteOtaPresence(state === "active");
      scheduler.onAppStateChange(state);
    });
    return () => {
      scheduler.stop();
      stopListening();
    };
  }, [appReady]);
  return null;
}

/** Fails on purpose where a published update is to prove that a broken one is never confirmed as healthy. */
export function OtaAcceptanceProbe() {
  if (isUnhealthyStartupWanted) throw new Error("SV_OTA_ACCEPTANCE_UNHEALTHY_STARTUP");
  return null;
}
