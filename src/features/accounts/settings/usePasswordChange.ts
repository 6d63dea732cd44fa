/*
 * Holds the password form and carries one change from typing to sign-out. save checks the texts
 * and send calls the server; a refusal or an unclear reply ends up in form.error, while success
 * hides the sheet and shows a notice whose button signs the user out. Opening and hiding both
 * reset the form, so the typed passwords do not stay in it after the sheet is gone. After each
 * wait in send and signOut, isCurrent decides whether the rest may still run.
 */
import { useState } from "react";
import type { AppContextValue } from "../../../frame/AppContext";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { showAlert } from "../../../platform/alert";
import { dismissKeyboard } from "../../../platform/keyboard";
import { isValidAuthPassword, sanitizeAuthError } from "../../../services/account/inputRules";
import { API } from "../../../services/api";
import { isDone, replyText } from "../../../services/replies";
import { afterWork } from "../../../services/workUnderWay";
import { mayBeDone } from "../mayBeDone";

/**
 * mayHoldAlready remembers that an earlier try ended without a clear answer. It is reset together
 * with the texts, so it lasts only while the sheet stays open.
 */
const EMPTY = { oldPassword: "", newPassword: "", confirmPassword: "", error: "", mayHoldAlready: false };

const MAY_HOLD_ALREADY =
  "لم يتأكد التغيير، وقد تكون كلمة المرور الجديدة سارية بالفعل. جرّبها أولًا عند تسجيل الدخول.";

/** The password form. A successful change ends the sign-in, once its notice is confirmed. */
export function usePasswordChange({ logout }: Pick<AppContextValue, "logout">) {
  const captureCurrent = useOwnerCapture();
  const [busy, runAlone] = useOneAtATime();
  const [open, setOpen] = useState(false);
  const [form, setForm] = useState(EMPTY);
  // Merges into the latest state, so a patch made after an await keeps the fields it does not
  // name.
  const change = (patch: Partial<typeof EMPTY>) => setForm((current) => ({ ...current, ...patch }));

  const show = () => {
    setForm(EMPTY);
    setOpen(true);
  };

  const hide = () => {
    setOpen(false);
    setForm(EMPTY);
  };

  // Returns whether the sheet was closed. During a request it stays open, so that an error in the
  // reply has a form to appear in.
  const close = (): boolean => {
    if (!busy) hide();
    return !busy;
  };

  const save = async () => {
    if (busy) return;
    // Not trimmed, as the sign-in also sends the password with its spaces.
    const { oldPassword, newPassword, confirmPassword } = form;
    const problem = passwordProblem(oldPassword, newPassword, confirmPassword);
    // Runs for an empty problem too, which clears the error of the previous try before a new
    // request starts.
    change({ error: problem });
    if (problem) return;

    dismissKeyboard();
    await runAlone(() => send(oldPassword, newPassword));
  };

  const send = async (oldPassword: string, newPassword: string) => {
    // Taken before the request, so the later check refers to the moment the change was started,
    // not to the moment the reply came.
    const isCurrent = captureCurrent();
    const reply = await API.changeOwnPassword(oldPassword, newPassword);
    if (!isCurrent()) return;
    if (!isDone(reply)) {
      const refusal = sanitizeAuthError(replyText(reply, ""), "تعذر تغيير كلمة المرور.");
      // An unclear reply sets the flag and shows the warning alone. If the next try is plainly
      // refused, the user sees the refusal and, on a second line, the same warning.
      if (mayBeDone(reply)) change({ mayHoldAlready: true, error: MAY_HOLD_ALREADY });
      // If the first try did change the password, the second one is refused because the old password is wrong.
      else change({ error: form.mayHoldAlready ? `${refusal}\n${MAY_HOLD_ALREADY}` : refusal });
      return;
    }
    hide();
    // If an order is running, the user reads its outcome before being signed out.
    const signOut = async () => {
      await afterWork();
      if (isCurrent()) await logout();
    };
    showAlert(
      "تم تغيير كلمة المرور",
      "سجّل الدخول مجددًا بكلمة المرور الجديدة.",
      [{ text: "متابعة", onPress: () => void signOut().catch(() => undefined) }],
      { cancelable: false },
    );
  };

  return {
    ...form,
    open,
    busy,
    setOldPassword: (oldPassword: string) => change({ oldPassword }),
    setNewPassword: (newPassword: string) => change({ newPassword }),
    setConfirmPassword: (confirmPassword: string) => change({ confirmPassword }),
    show,
    close,
    save,
  };
}

/**
 * Derived from the hook, so the sheet's prop type follows whatever the hook returns.
 */
export type PasswordChange = ReturnType<typeof usePasswordChange>;

/**
 * Returns the first problem found, or an empty string, which save takes as leave to go on. The
 * order decides what the user reads: with no current password and a confirmation that differs,
 * only the missing current password is reported.
 */
function passwordProblem(oldPassword: string, newPassword: string, confirmation: string): string {
  if (!oldPassword) return "أدخل كلمة المرور الحالية.";
  if (!isValidAuthPassword(newPassword)) return "استخدم 8 أحرف على الأقل تتضمن حرفًا ورقمًا.";
  if (newPassword !== confirmation) return "تأكيد كلمة المرور غير مطابق.";
  return "";
}
