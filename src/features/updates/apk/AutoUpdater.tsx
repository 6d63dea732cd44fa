/*
 * Ties one APK updater to the life of this component: requests, actions and each return to the
 * foreground are passed to it, and unmounting stops both the listeners and the updater.
 */
import { useEffect, useState } from "react";
import { appEvents } from "../../../lib/appEvents";
import { isRecord } from "../../../lib/values";
import { onForeground } from "../../../platform/appState";
import { useManualUpdateCheck } from "../manual/manualUpdate";
import { AUTO_UPDATE_ACTION_EVENT, AUTO_UPDATE_STATE_REQUEST_EVENT } from "../updateEvents";
import { createApkUpdater } from "./apkUpdater";

/** Looks for a newer APK and follows its download for the whole app. Draws nothing. */
export function AutoUpdater() {
  // The factory itself is passed, not its result, so React calls it for the first render and keeps
  // that updater.
  const [updater] = useState(createApkUpdater);
  useManualUpdateCheck(updater.checkAllUpdates);

  useEffect(() => {
    const stopListening = [
      appEvents.on(AUTO_UPDATE_STATE_REQUEST_EVENT, updater.publish),
      appEvents.on(AUTO_UPDATE_ACTION_EVENT, (payload) =>
        updater.act(isRecord(payload) ? payload.type : payload),
      ),
      onForeground(() => void updater.restoreAndCheck()),
    ];
    // Published after the listeners are in place, for components that asked for the state before
    // anyone could answer.
    updater.publish();
    void updater.restoreAndCheck();
    return () => {
      stopListening.forEach((stop) => stop());
      updater.stop();
    };
  }, [updater]);
  return null;
}
