import { useEffect } from "react";
import { useApp } from "../../../frame/AppContext";
import { isForeground } from "../../../platform/appState";
import { isUnhealthyStartupWanted, noteOtaPresence, otaController } from "./ota";
import { otaLog } from "./otaLog";
import { runOtaChecks } from "./runOtaChecks";
import { recordOtaStartup } from "./startupFailure";

/** Looks for updates while the app runs. Draws nothing. */
export function OtaEngine() {
  const { appReady } = useApp();
  useEffect(() => {
    if (appReady) recordOtaStartup();
    // No event reports that the user left before the bundle was loaded, or that the app opened in the background.
    if (!isForeground()) noteOtaPresence(false);
  }, [appReady]);
  useEffect(() => {
    if (!appReady) {
      otaLog("scheduler_waiting", { reason: "app_not_ready" });
      return undefined;
    }
    return runOtaChecks(otaController);
  }, [appReady]);
  return null;
}

/** Throws in a test update, which proves that a broken update is never confirmed as healthy. */
export function OtaAcceptanceProbe() {
  if (isUnhealthyStartupWanted) throw new Error("SV_OTA_ACCEPTANCE_UNHEALTHY_STARTUP");
  return null;
}
