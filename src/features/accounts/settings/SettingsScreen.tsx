/*
 * Builds the settings page from the app context and two hooks. The theme and clipboard switches
 * call the app context directly, while the telecom, voice and app-lock switches go through
 * useSettingsPreferences. The password row opens a sheet that is drawn beside the scroll view and
 * driven by usePasswordChange. The switches are controlled: they show the value of their source,
 * so a press is visible only once that source has changed.
 */
import { ScrollView, StyleSheet } from "react-native";
import { useApp } from "../../../frame/AppContext";
import { useNavigationBackLayer, type ScreenProps } from "../../../frame/navigation";
import { SV_SPACE, SVListRow, useDarkMode } from "../../../ui";
import UpdateStatusPanel from "../../updates/UpdateStatusPanel";
import { PasswordChangeSheet } from "./PasswordChangeSheet";
import { SettingsGroup } from "./SettingsGroup";
import { SettingsToggle } from "./SettingsToggle";
import { usePasswordChange } from "./usePasswordChange";
import { useSettingsPreferences } from "./useSettingsPreferences";

/**
 * Shown under the loan-alert switch while canHearVoice is false. It informs without blocking: the
 * switch can still be turned on before a voice is installed.
 */
const NO_VOICE = "لا يوجد صوت عربي في هاتفك. أضفه من إعدادات الهاتف: تحويل النص إلى كلام.";

/**
 * Voice and telecom rows pass only the changed key, such as { speakNoLoan: true }, and the hook
 * merges it into the full settings. The profile row works as a toggle: "female" becomes "male",
 * and any other value becomes "female". That row and the one after it exist only while
 * voice.enabled is true, and the divider of the loan-alert switch follows the same flag, so no
 * line is left under it when it is the last row.
 */
export function SettingsScreen({ navigation }: ScreenProps) {
  const isDarkMode = useDarkMode();
  const app = useApp();
  const settings = useSettingsPreferences(app);
  const { voice, voiceBusy } = settings;
  const password = usePasswordChange(app);

  // password.close refuses while a change is running and says so by returning false. This wrapper
  // drops that result and answers true in both cases.
  const closePassword = () => {
    password.close();
    return true;
  };
  useNavigationBackLayer(navigation, closePassword, password.open);

  return (
    <>
      <ScrollView contentContainerStyle={styles.content}>
        <SettingsGroup title="التطبيق">
          <SettingsToggle
            divider
            icon="moon-outline"
            title="الوضع الداكن"
            value={isDarkMode}
            onChange={app.toggleTheme}
          />
          <SettingsToggle
            icon="clipboard-outline"
            title="التعرف من الحافظة"
            value={app.isClipboardEnabled}
            onChange={app.toggleClipboard}
          />
        </SettingsGroup>

        <SettingsGroup title="الاتصالات">
          <SettingsToggle
            divider
            icon="search-outline"
            title="استعلام يمن موبايل تلقائيًا"
            value={settings.telecom.ymAutoQueryEnabled}
            disabled={!settings.telecomReady || settings.telecomBusy}
            onChange={(ymAutoQueryEnabled) => settings.saveTelecom({ ymAutoQueryEnabled })}
          />
          <SettingsToggle
            divider={voice.enabled}
            icon="volume-high-outline"
            title="تنبيه السلفة الصوتي"
            subtitle={settings.canHearVoice ? undefined : NO_VOICE}
            value={voice.enabled}
            disabled={!settings.voiceReady || voiceBusy}
            onChange={(enabled) => settings.saveVoice({ enabled })}
          />
          {voice.enabled && (
            <>
              <SVListRow
                divider
                icon="mic-outline"
                title="صوت التنبيه"
                value={voice.profile === "female" ? "نسائي" : "رجالي"}
                onPress={() =>
                  settings.saveVoice({ profile: voice.profile === "female" ? "male" : "female" })
                }
              />
              <SettingsToggle
                icon="checkmark-circle-outline"
                title="تنبيه عدم وجود سلفة"
                value={voice.speakNoLoan}
                disabled={voiceBusy}
                onChange={(speakNoLoan) => settings.saveVoice({ speakNoLoan })}
              />
            </>
          )}
        </SettingsGroup>

        <SettingsGroup title="الأمان">
          <SettingsToggle
            divider
            icon="finger-print"
            title="قفل التطبيق"
            value={app.isBioAuthEnabled}
            disabled={settings.bioBusy}
            onChange={settings.toggleBio}
          />
          <SVListRow icon="lock-closed-outline" title="تغيير كلمة المرور" onPress={password.show} />
        </SettingsGroup>

        <UpdateStatusPanel />
      </ScrollView>
      <PasswordChangeSheet password={password} />
    </>
  );
}

const styles = StyleSheet.create({ content: { padding: SV_SPACE.page, gap: SV_SPACE[5] } });
