/*
 * Gathers the stored preferences behind the settings page, with separate busy flags for voice
 * saves, telecom saves and the app-lock prompt. Voice settings are loaded on mount and kept in
 * this hook; telecom settings come from a shared hook, and a save announces them through
 * appEvents. A patch is merged into the full settings before it is stored. captureCurrent is
 * called when an action starts, and its result decides whether a later failure may still show an
 * alert.
 */
import { useEffect, useState } from "react";
import type { AppContextValue } from "../../../frame/AppContext";
import { useOneAtATime } from "../../../frame/useOneAtATime";
import { useOwnerCapture } from "../../../frame/useOwnerCapture";
import { appEvents } from "../../../lib/appEvents";
import { showAlert } from "../../../platform/alert";
import { onForeground } from "../../../platform/appState";
import { authenticateDevice } from "../../../platform/deviceAuth";
import { canPlayLoanVoiceSoundAsync } from "../../telecom/loanAlert/loanSound";
import {
  LOAN_VOICE_DEFAULTS,
  loadLoanVoiceSettings,
  saveLoanVoiceSettings,
  type LoanVoiceSettings,
} from "../../telecom/loanAlert/loanVoiceSettings";
import {
  TELECOM_LOCAL_SETTINGS_EVENT,
  saveTelecomLocalSettings,
  type TelecomLocalSettings,
} from "../../telecom/settings/telecomLocalSettings";
import { useTelecomLocalSettingsState } from "../../telecom/settings/useTelecomLocalSettingsState";

type Options = Pick<AppContextValue, "isBioAuthEnabled" | "toggleBioAuth">;

/** The telecom and loan-alert settings, and the app lock, which only changes after a device authentication. */
export function useSettingsPreferences({ isBioAuthEnabled, toggleBioAuth }: Options) {
  const captureCurrent = useOwnerCapture();
  const { telecomLocalSettings: telecom, telecomLocalSettingsReady: telecomReady } =
    useTelecomLocalSettingsState();
  const [voice, setVoice] = useState(LOAN_VOICE_DEFAULTS);
  const [voiceReady, setVoiceReady] = useState(false);
  // Starts as true so that the missing-voice hint does not appear before the first look has
  // answered.
  const [canHearVoice, setCanHearVoice] = useState(true);
  const [voiceBusy, runVoiceSave] = useOneAtATime();
  const [telecomBusy, runTelecomSave] = useOneAtATime();
  const [bioBusy, runPrompt] = useOneAtATime();

  // A failed load keeps the defaults, and voiceReady turns true in either case, so the switch does
  // not stay disabled.
  useEffect(() => {
    loadLoanVoiceSettings()
      .then(setVoice, () => undefined)
      .finally(() => setVoiceReady(true));
  }, []);

  // Looks once on mount and again on each return to the foreground. A failed look keeps the
  // previous answer, and what onForeground returns serves as the effect's cleanup.
  useEffect(() => {
    const look = () => void canPlayLoanVoiceSoundAsync().then(setCanHearVoice, () => undefined);
    look();
    // The user adds a voice in Android's settings.
    return onForeground(look);
  }, []);

  // Shows the change at once, then replaces it with what the save returned. If the save fails,
  // voice still holds the settings from before the press and is put back: a switch that was off
  // shows on, then off again.
  const saveVoice = (patch: Partial<LoanVoiceSettings>) => {
    // Before the load has ended voice holds the defaults, and saving a patch on top of them would
    // overwrite the stored choices.
    if (!voiceReady) return;
    const isCurrent = captureCurrent();
    void runVoiceSave(async () => {
      const changed = { ...voice, ...patch };
      setVoice(changed);
      try {
        setVoice(await saveLoanVoiceSettings(changed));
      } catch {
        if (!isCurrent()) return;
        setVoice(voice);
        showAlert("تعذر الحفظ", "لم يتم حفظ إعدادات التنبيه.");
      }
    });
  };

  // Nothing is shown early here, unlike in saveVoice. The value belongs to
  // useTelecomLocalSettingsState, so the saved settings are sent out as an event instead of being
  // set in this hook, and a failure has nothing to undo.
  const saveTelecom = (patch: Partial<TelecomLocalSettings>) => {
    if (!telecomReady) return;
    const isCurrent = captureCurrent();
    void runTelecomSave(async () => {
      try {
        const saved = await saveTelecomLocalSettings({ ...telecom, ...patch });
        appEvents.emit(TELECOM_LOCAL_SETTINGS_EVENT, saved);
      } catch {
        if (isCurrent()) showAlert("تعذر الحفظ", "لم يتم حفظ إعدادات الاتصالات.");
      }
    });
  };

  // Turns the lock on once the device has confirmed its user. With disableDeviceFallback false,
  // the phone's own screen lock can be used in place of biometrics.
  const askForDeviceLock = async () => {
    const isCurrent = captureCurrent();
    try {
      const answer = await authenticateDevice({
        promptMessage: "تفعيل قفل التطبيق",
        cancelLabel: "إلغاء",
        fallbackLabel: "استخدام قفل الجهاز",
        disableDeviceFallback: false,
        requireConfirmation: false,
      });
      if (!isCurrent()) return;
      if (answer.success) toggleBioAuth();
      else if (!answer.error?.toLowerCase().includes("cancel")) {
        showAlert("قفل التطبيق", "فعّل قفل الشاشة أو البصمة في إعدادات الهاتف ثم حاول مجددًا.");
      }
    } catch {
      if (isCurrent()) showAlert("تعذر التفعيل", "تعذر التحقق من قفل الجهاز.");
    }
  };

  const toggleBio = () => {
    if (bioBusy) return;
    if (isBioAuthEnabled) toggleBioAuth();
    else void runPrompt(askForDeviceLock);
  };

  return {
    voice,
    voiceReady,
    canHearVoice,
    voiceBusy,
    saveVoice,
    telecom,
    telecomReady,
    telecomBusy,
    saveTelecom,
    toggleBio,
    bioBusy,
  };
}
