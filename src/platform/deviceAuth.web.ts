/*
 * Answers a request for device authentication from the sandbox settings, either at once or through
 * a dialog. A refusal doesn't reject the promise: it resolves with `success: false` and the name
 * of an error.
 */
import type { DeviceAuthenticationOptions, DeviceAuthenticationResult } from "./deviceAuthTypes";
import { openDialog } from "./web/dialog";
import { sandboxSettings } from "./web/sandboxControls";

/** Replaces the phone's prompt by a dialog with a button for each result. */
export function authenticateDevice({
  promptMessage,
  cancelLabel,
}: DeviceAuthenticationOptions): Promise<DeviceAuthenticationResult> {
  const answer = sandboxSettings().deviceAuthentication;
  if (answer === "success") return Promise.resolve({ success: true });
  // Any other setting is itself the error's name: "lockout" would give `success: false` with the
  // error "lockout".
  if (answer !== "ask") return Promise.resolve({ success: false, error: answer });

  return new Promise((resolve) => {
    // Returns a handler, because `fail("lockout")` runs while the dialog is being built and must
    // not resolve anything yet.
    const fail = (error: string) => () => resolve({ success: false, error });
    openDialog({
      testId: "device-authentication",
      title: promptMessage,
      message: "بديل المتصفح عن بصمة الهاتف أو رمز قفله",
      buttons: [
        { text: "تأكيد البصمة", onPress: () => resolve({ success: true }) },
        { text: cancelLabel, style: "cancel", onPress: fail("user_cancel") },
        { text: "بصمة مرفوضة", style: "cancel", onPress: fail("lockout") },
        { text: "لا قفل للشاشة", style: "cancel", onPress: fail("not_enrolled") },
      ],
      onDismiss: fail("user_cancel"),
    });
  });
}
