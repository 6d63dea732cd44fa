/** Asks for a check of every kind of update. */
export const MANUAL_UPDATE_CHECK_EVENT = "sarvo_check_updates_now";

/** The APK updater's state, sent when it changes and on request. */
export const AUTO_UPDATE_STATE_EVENT = "sarvo_auto_update_state_changed";
export const AUTO_UPDATE_STATE_REQUEST_EVENT = "sarvo_auto_update_state_request";

/** The user's choice about the offered APK. */
export const AUTO_UPDATE_ACTION_EVENT = "sarvo_auto_update_action";
