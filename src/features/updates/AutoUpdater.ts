import { useEffect } from "react";
import { appEvents } from "../../lib/appEvents";
import { showAlert } from "../../platform/alert";

/** Asks for a check of every kind of update. */
export const MANUAL_UPDATE_CHECK_EVENT = "sarvo_check_updates_now";

/** Answers the manual update check: this build is updated by installing a newer package. */
export function AutoUpdater() {
  useEffect(
    () =>
      appEvents.on(MANUAL_UPDATE_CHECK_EVENT, () =>
        showAlert("فحص التحديثات", "التحديث من داخل التطبيق غير متاح في هذه النسخة."),
      ),
    [],
  );
  return null;
}
