/*
 * Holds the state of the sign-in screen and turns a press of its main button into a login or a
 * request for approval. A press checks the form, fetches the device's identity and then acts by
 * mode: login calls the service directly, while registration and password reset go through the
 * approval flow. A login from a device that isn't approved ends up in that flow as well. Errors
 * thrown on the way meet in `attempt`, which shows them as an alert. Values are normalized just
 * before sending, so the form keeps what the user sees.
 */
import { useEffect, useState } from "react";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { storage } from "../../../platform/storage";
import { showAlert } from "../../../platform/alert";
import { getAuthDeviceInfoAsync } from "../../../services/account/deviceIdentity";
import {
  AUTH_FIRST_OPEN_SEEN_KEY,
  AUTH_MODES,
  SMS_PURPOSES,
  type AuthCountry,
  type SignInMode,
  type SmsPurpose,
} from "../../../services/account/constants";
import {
  normalizeArabicFullName,
  normalizeAuthPhone,
  normalizeBusinessName,
  normalizeLoginPhone,
  sanitizeAuthError,
} from "../../../services/account/inputRules";
import type { UserInfo } from "../../../services/account/userInfo";
import { API } from "../../../services/api";
import { isDone, isUncertain, type ReplyEnvelope } from "../../../services/replies";
import { hapticSuccess } from "../../../ui/haptics";
import type { ApprovalFields } from "./approvalFlow";
import { inMode, withPickedCountry, withTypedPhone } from "./formChanges";
import { EMPTY_FORM, formProblem, type AuthFormValues, type FormProblem } from "./formRules";
import { NOT_CONNECTED, refusalText } from "./refusalText";
import { useManualAuthApproval } from "./useManualAuthApproval";

/**
 * Shown when the login call throws, as opposed to returning a reply that refuses.
 */
const NOT_KEPT =
  "تعذر حفظ تسجيل الدخول على الهاتف. احذف من الهاتف صورًا أو فيديوهات لا تحتاجها ثم أعد المحاولة.";

export type OnLoginSuccess = (user: UserInfo | null, token: string | null) => Promise<void>;

/** The sign-in screen's form, which is sent once at a time, and the request that waits for the administrator. */
export function useSignIn(onLoginSuccess: OnLoginSuccess) {
  const approval = useManualAuthApproval();
  const [mode, setMode] = useState<SignInMode>(AUTH_MODES.LOGIN);
  const [form, setForm] = useState(EMPTY_FORM);
  const [isPasswordVisible, setIsPasswordVisible] = useState(false);
  const [isBusy, runAlone] = useOneAtATime();

  // Reading storage takes time, so the flag keeps an unmounted screen from being switched to the
  // registration.
  useEffect(() => {
    let isMounted = true;
    void prepareFirstOpen(
      () => isMounted,
      () => setMode(AUTH_MODES.REGISTER),
    );
    return () => {
      isMounted = false;
    };
  }, []);

  // Builds on the current state instead of the rendered one, so several changes before the next
  // render don't undo each other.
  const change = (patch: Partial<AuthFormValues>) => setForm((current) => ({ ...current, ...patch }));

  const forgetPasswords = () => {
    change({ password: "", confirmation: "" });
    setIsPasswordVisible(false);
  };

  // The updater still sees the old `mode` from this render, which `inMode` needs to know whether a
  // registration is being left. The password is hidden again for the next mode.
  const switchAuthMode = (target: SignInMode) => {
    setForm((current) => inMode(current, mode, target));
    setIsPasswordVisible(false);
    setMode(target);
  };

  // Tasks may simply throw: the error's message is shown, with `fallback` for one that has nothing
  // fit for the user.
  const attempt = (fallback: string, task: () => Promise<void>) =>
    runAlone(() =>
      task().catch((error: unknown) => warn(error instanceof Error ? error.message : error, fallback)),
    );

  // If `begin` throws, the lines after it are skipped and the passwords stay in the form for
  // another try.
  const beginAdminApproval = async (purpose: SmsPurpose, fields: ApprovalFields) => {
    await approval.begin(purpose, fields);
    forgetPasswords();
    hapticSuccess();
  };

  const handleLoginSuccess = async ({ user, token }: ReplyEnvelope) => {
    hapticSuccess();
    await onLoginSuccess((user as UserInfo) ?? null, (token as string) ?? null);
  };

  const signIn = async (device: Pick<ApprovalFields, "deviceId" | "deviceName">) => {
    const phone = normalizeLoginPhone(form.phone);
    // Refusals come back as replies, so a rejection gets the storage text here, with the original
    // error kept as its cause.
    const reply = await API.authLogin(phone, form.password, device.deviceId, device.deviceName).catch(
      (cause: unknown) => {
        throw new Error(NOT_KEPT, { cause });
      },
    );
    if (isDone(reply)) {
      // The account can sign in, so its request was approved, even if the app never asked for the decision.
      if (approval.approvalRequest?.phone === phone) await approval.clear();
      // Comes after the old request is cleared, so the next start doesn't show a request that has
      // served its purpose.
      await handleLoginSuccess(reply);
    } else if (Number(reply.RC) === 22) {
      // The password was accepted for no session yet: code 22 leads to a request for this device,
      // which carries the phone and device but no password.
      await beginAdminApproval(SMS_PURPOSES.DEVICE_APPROVAL, { phone, ...device });
    } else {
      // The empty fallback leaves it to `refusalFallback` to choose a text that fits the code and
      // status.
      warn(refusalText(reply, ""), refusalFallback(reply));
    }
  };

  /** Returns the problem that the user has to correct first, if there is one. */
  const handleMainSubmit = (): FormProblem | null => {
    // Null here too, so the caller doesn't scroll for a press that was ignored.
    if (isBusy) return null;
    const problem = formProblem(form, mode);
    if (problem) {
      showAlert(problem.title, problem.text);
      return problem;
    }
    // Not awaited, so the null returned below means that sending has begun, not that it succeeded.
    // The task uses the mode and form of this render, even if they change meanwhile.
    void attempt(NOT_CONNECTED, async () => {
      const device = await getAuthDeviceInfoAsync();
      if (mode === AUTH_MODES.LOGIN) return signIn(device);
      if (mode === AUTH_MODES.PASSWORD_RESET) {
        const phone = normalizeLoginPhone(form.phone);
        return beginAdminApproval(SMS_PURPOSES.PASSWORD_RESET, {
          phone,
          newPassword: form.password,
          ...device,
        });
      }
      // A registration normalizes the number with its country, because the field holds it without
      // the code. Login and reset have no country field and use `normalizeLoginPhone`.
      return beginAdminApproval(SMS_PURPOSES.SIGNUP, {
        phone: normalizeAuthPhone(form.phone, form.country),
        name: normalizeArabicFullName(form.name),
        businessName: normalizeBusinessName(form.businessName),
        password: form.password,
        referralCode: form.referralCode,
        region: form.region,
        country: form.country,
        ...device,
      });
    });
    return null;
  };

  const handleManualApprovalCheck = () =>
    attempt("تعذر فحص الطلب. تحقق من اتصال الإنترنت.", async () => {
      // Kept for the login form, which is filled in after the request has been cleared.
      const phone = approval.approvalRequest?.phone ?? "";
      // Any other result ends here without an alert. A rejection or expiry is already in the
      // store, and null means that there was nothing to check.
      if ((await approval.check()) !== "approved") return;
      await approval.clear();
      change({ phone: normalizeLoginPhone(phone) });
      forgetPasswords();
      setMode(AUTH_MODES.LOGIN);
      hapticSuccess();
      showAlert("تمت الموافقة", "يمكنك الآن تسجيل الدخول إلى حسابك.");
    });

  // A finished request (approved or expired) is deleted. A pending or rejected one is just hidden,
  // so the form goes on offering it.
  const closeApproval = async () => {
    if (approval.status === "approved" || approval.status === "expired") await approval.clear();
    else approval.hide();
    switchAuthMode(AUTH_MODES.LOGIN);
  };

  /** Returns true if this screen has handled the press. */
  const goBack = (): boolean => {
    // Counts as handled, so the screen can't be left while a request is running.
    if (isBusy) return true;
    // Goes back one step at a time: first the visible request, then the mode, and just in login
    // mode is the press left to the caller.
    if (approval.approvalVisible) void closeApproval();
    else if (mode === AUTH_MODES.LOGIN) return false;
    else switchAuthMode(AUTH_MODES.LOGIN);
    return true;
  };

  return {
    mode,
    form,
    isBusy,
    isPasswordVisible,
    approval,
    change,
    // Uses the rendered mode but the current form, so fast typing builds on the latest values.
    handlePhoneInput: (input: string) => setForm((current) => withTypedPhone(current, mode, input)),
    pickCountry: (country: AuthCountry) => setForm((current) => withPickedCountry(current, country)),
    togglePassword: () => setIsPasswordVisible((isVisible) => !isVisible),
    switchAuthMode,
    handleMainSubmit,
    handleManualApprovalCheck,
    closeApproval,
    goBack,
  };
}

/**
 * Derived from the hook, so the form's props follow whatever it returns.
 */
export type SignIn = ReturnType<typeof useSignIn>;

/**
 * Messages pass through `sanitizeAuthError` first, since they may come from the service or from an
 * unexpected error.
 */
function warn(message: unknown, fallback: string) {
  showAlert("تنبيه", sanitizeAuthError(message, fallback));
}

/** The most likely reason of a refusal without a text for the user. */
function refusalFallback(reply: ReplyEnvelope): string {
  if (Number(reply.RC) === 23) return "تم رفض اعتماد هذا الجهاز.";
  // An uncertain result or a status from 500 up points to the service, not to the user's input.
  // Without a status, `Number(undefined)` is NaN, which isn't at least 500, so the text about
  // wrong credentials is chosen.
  return isUncertain(reply) || Number(reply.status) >= 500 ? NOT_CONNECTED : "بيانات الدخول غير صحيحة.";
}

/** Opens the registration at the first start, as most new users have no account yet. */
async function prepareFirstOpen(isMounted: () => boolean, openRegistration: () => void): Promise<void> {
  try {
    const seen = await storage.getItem(AUTH_FIRST_OPEN_SEEN_KEY);
    // Returns before the mark is written, so a screen closed this early still counts as never
    // opened.
    if (!isMounted()) return;
    if (seen === null) openRegistration();
    // Written after the switch, so a failed write doesn't keep the registration from opening; it
    // would open again at the next start.
    await storage.setItem(AUTH_FIRST_OPEN_SEEN_KEY, "1");
  } catch {
    // The form stays in sign-in mode.
  }
}
