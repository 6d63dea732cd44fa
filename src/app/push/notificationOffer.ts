/*
 * Waits a moment after a sign-in, then either registers the phone at once, if the permission is
 * there, or shows an alert that offers notifications. The alert appears only if this account has
 * no stored mark and the user has stayed idle since the sign-in. Consent leads to `turnOn`, which
 * forces a registration and lets it ask for the permission.
 */
import type { PushRegistrationOptions } from "../../frame/AppContext";
import { waitAtMost } from "../../lib/waitAtMost";
import { showAlert } from "../../platform/alert";
import { getNotificationPermission, lacksPushService } from "../../platform/notifications";
import { storage } from "../../platform/storage";
import type { AccountScope } from "../../services/session/accountScope";
import { captureAttention } from "../../ui/attention";

const OFFERED_KEY = "@sarvo_notification_prompted_after_login_v1_";
const DELAY_AFTER_SIGN_IN_MS = 900;
const PUSH_SERVICE_ANSWER_MS = 500;

type Register = (options?: PushRegistrationOptions) => Promise<unknown>;

/**
 * Soon after a sign-in, registers the phone if notifications are allowed, else offers them, once per account on this
 * phone. Returns the function that cancels this.
 */
export function offerNotificationsSoon(scope: AccountScope, register: Register): () => void {
  let calledOff = false;
  // Taken before the delay, so that what the user begins during those 900 ms counts too.
  const isUserIdle = captureAttention();

  async function offer(): Promise<void> {
    const permission = await getNotificationPermission().catch(() => "undetermined");
    // `clearTimeout` can't stop an offer that has already begun, so the flag is checked again
    // after each wait.
    if (calledOff) return;
    if (permission === "granted") {
      await register();
      return;
    }
    const offered = await storage.getItem(OFFERED_KEY + scope).catch(() => null);
    // Don't interrupt the agent. The next start of the app offers them again.
    if (calledOff || offered || !isUserIdle()) return;
    // Marked before the alert is answered: closing it without a choice counts as offered.
    void storage.setItem(OFFERED_KEY + scope, "1").catch(() => undefined);
    showAlert(
      "تفعيل الإشعارات",
      "فعّل الإشعارات لتصلك نتائج العمليات وتنبيهات الحساب المهمة. رفض الإذن لا يمنع استخدام التطبيق.",
      [
        { text: "ليس الآن", style: "cancel" },
        { text: "تفعيل", onPress: () => void turnOn(register) },
      ],
      { cancelable: true },
    );
  }

  const timer = setTimeout(() => void offer(), DELAY_AFTER_SIGN_IN_MS);
  return () => {
    calledOff = true;
    clearTimeout(timer);
  };
}

async function turnOn(register: Register): Promise<void> {
  if (await waitAtMost(PUSH_SERVICE_ANSWER_MS, lacksPushService())) {
    showAlert("تفعيل الإشعارات", "الإشعارات غير متاحة في هذه النسخة. تجد نتائج عملياتك في سجل العمليات.");
  } else {
    // `force` skips the weekly check; without `requestPermission` the registration would end at
    // the missing permission.
    await register({ force: true, requestPermission: true });
  }
}
