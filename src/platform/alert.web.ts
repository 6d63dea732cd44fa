/*
 * Shows an alert as a dialog of the page, which gets a dismiss handler only if the alert is
 * cancelable.
 */
import { DEFAULT_BUTTONS, type ShowAlert } from "./alertTypes";
import { openDialog } from "./web/dialog";

export type { AlertButton, AlertOptions } from "./alertTypes";

export const showAlert: ShowAlert = (title, message, buttons = DEFAULT_BUTTONS, options) => {
  openDialog({
    role: "alertdialog",
    title,
    message,
    buttons,
    onDismiss: options?.cancelable ? () => options.onDismiss?.() : undefined,
  });
};
