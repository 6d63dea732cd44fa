/** Asks for a check of every kind of update. */
export const MANUAL_UPDATE_CHECK_EVENT = "sarvo_check_updates_now";

/** The package updater's state, whenever it changes or was asked for. */
export const AUTO_UPDATE_STATE_EVENT = "sarvo_auto_update_state_changed";
export const AUTO_UPDATE_STATE_REQUEST_EVENT = "sarvo_auto_update_state_request";

/** What the user wants done with the offered package. */
export const AUTO_UPDATE_ACTION_EVENT = "sarvo_auto_update_action";
