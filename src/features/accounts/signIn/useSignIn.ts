import { useEffect, useRef, useState } from "react";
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
import { isDone, replyText, type ReplyEnvelope } from "../../../services/replies";
import { hapticSuccess } from "../../../ui/haptics";
import type { ApprovalFields } from "./approvalFlow";
import { inMode, withPickedCountry, withTypedPhone } from "./formChanges";
import {
  EMPTY_FORM,
  loginProblem,
  passwordResetProblem,
  registrationProblem,
  type AuthFormValues,
} from "./formRules";
import { useManualAuthApproval } from "./useManualAuthApproval";

const NOT_CONNECTED = "تعذر الاتصال بالخدمة. تحقق من الإنترنت وحاول مرة أخرى.";

const PROBLEM_BY_MODE: Readonly<Record<SignInMode, typeof loginProblem>> = {
  login: loginProblem,
  register: registrationProblem,
  password_reset: passwordResetProblem,
};

export type OnLoginSuccess = (user: UserInfo | null, token: string | null) => Promise<void>;

/** The sign-in screen's form, its one submission at a time, and the request that waits for the administrator. */
export function useSignIn(onLoginSuccess: OnLoginSuccess) {
  const approval = useManualAuthApproval();
  const [mode, setMode] = useState<SignInMode>(AUTH_MODES.LOGIN);
  const [form, setForm] = useState(EMPTY_FORM);
  const [isPasswordVisible, setIsPasswordVisible] = useState(false);
  const [isBusy, setIsBusy] = useState(false);
  /** Set before the first wait, so that a second press in the same moment is refused. */
  const inFlight = useRef(false);

  useEffect(() => {
    let isMounted = true;
    void openRegistrationFirst(
      () => isMounted,
      () => setMode(AUTH_MODES.REGISTER),
    );
    return () => {
      isMounted = false;
    };
  }, []);

  const change = (patch: Partial<AuthFormValues>) => setForm((current) => ({ ...current, ...patch }));

  const forgetPasswords = () => {
    change({ password: "", confirmation: "" });
    setIsPasswordVisible(false);
  };

  const switchMode = (target: SignInMode) => {
    setForm((current) => inMode(current, mode, target));
    setIsPasswordVisible(false);
    setMode(target);
  };

  const runAlone = async (fallback: string, task: () => Promise<void>) => {
    if (inFlight.current) return;
    inFlight.current = true;
    setIsBusy(true);
    await task().catch((error: unknown) => warn(error instanceof Error ? error.message : error, fallback));
    inFlight.current = false;
    setIsBusy(false);
  };

  const beginAdminApproval = async (purpose: SmsPurpose, fields: ApprovalFields) => {
    await approval.begin(purpose, fields);
    forgetPasswords();
    hapticSuccess();
  };

  const signIn = async (device: Pick<ApprovalFields, "deviceId" | "deviceName">) => {
    const phone = normalizeLoginPhone(form.phone);
    const reply = await API.authLogin(phone, form.password, device.deviceId, device.deviceName);
    if (isDone(reply)) {
      hapticSuccess();
      await onLoginSuccess((reply.user as UserInfo) ?? null, (reply.token as string) ?? null);
    } else if (Number(reply.RC) === 22) {
      await beginAdminApproval(SMS_PURPOSES.DEVICE_APPROVAL, { phone, ...device });
    } else {
      warn(replyText(reply, ""), refusalFallback(reply));
    }
  };

  const submit = () => {
    if (inFlight.current) return;
    const problem = PROBLEM_BY_MODE[mode](form);
    if (problem) {
      showAlert(problem.title, problem.text);
      return;
    }
    void runAlone(NOT_CONNECTED, async () => {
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
  };

  const checkApproval = () =>
    runAlone("تعذر فحص الطلب. تحقق من اتصال الإنترنت.", async () => {
      const phone = approval.approvalRequest?.phone ?? "";
      if ((await approval.check()) !== "approved") return;
      await approval.clear();
      change({ phone: normalizeLoginPhone(phone) });
      forgetPasswords();
      setMode(AUTH_MODES.LOGIN);
      hapticSuccess();
      showAlert("تمت الموافقة", "يمكنك الآن تسجيل الدخول إلى حسابك.");
    });

  const closeApproval = async () => {
    if (approval.status === "approved" || approval.status === "expired") await approval.clear();
    else approval.hide();
    switchMode(AUTH_MODES.LOGIN);
  };

  /** True when the press was used here. */
  const goBack = (): boolean => {
    if (isBusy) return true;
    if (approval.approvalVisible) void closeApproval();
    else if (mode === AUTH_MODES.LOGIN) return false;
    else switchMode(AUTH_MODES.LOGIN);
    return true;
  };

  return {
    mode,
    form,
    isBusy,
    isPasswordVisible,
    approval,
    change,
    typePhone: (input: string) => setForm((current) => withTypedPhone(current, mode, input)),
    pickCountry: (country: AuthCountry) => setForm((current) => withPickedCountry(current, country)),
    togglePassword: () => setIsPasswordVisible((isVisible) => !isVisible),
    switchMode,
    submit,
    checkApproval,
    closeApproval,
    goBack,
  };
}

export type SignIn = ReturnType<typeof useSignIn>;

function warn(message: unknown, fallback: string) {
  showAlert("تنبيه", sanitizeAuthError(message, fallback));
}

/** What a refusal without a readable text most likely means. */
function refusalFallback(reply: ReplyEnvelope): string {
  if (Number(reply.RC) === 23) return "تم رفض اعتماد هذا الجهاز.";
  const decidedNothing = reply.RC === undefined || reply.network_error || Number(reply.status) >= 500;
  return decidedNothing ? NOT_CONNECTED : "بيانات الدخول غير صحيحة.";
}

/** Who opens the app for the first time most likely has no account yet. */
async function openRegistrationFirst(isMounted: () => boolean, openRegistration: () => void): Promise<void> {
  try {
    const seen = await storage.getItem(AUTH_FIRST_OPEN_SEEN_KEY);
    if (!isMounted()) return;
    if (seen === null) openRegistration();
    await storage.setItem(AUTH_FIRST_OPEN_SEEN_KEY, "1");
  } catch {
    // The form opens for signing in.
  }
}
