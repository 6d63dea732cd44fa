import { StyleSheet } from "react-native";
import { appEvents } from "../../lib/appEvents";
import { bidiLtr } from "../../lib/display";
import { SVButton } from "../../ui/SVButton";
import { SVListRow } from "../../ui/SVListRow";
import { SVSurface } from "../../ui/SVSurface";
import { SVText } from "../../ui/SVText";
import { SV_SPACE } from "../../ui/theme";
import { MANUAL_UPDATE_CHECK_EVENT } from "./AutoUpdater";
import { getInstalledAppIdentity } from "./installedApp";

/** The installed version and the check for a newer one. */
export function UpdateStatusPanel({ isDarkMode }: { isDarkMode: boolean }) {
  const { versionName, versionCode } = getInstalledAppIdentity();
  return (
    <SVSurface isDarkMode={isDarkMode} bordered style={styles.card}>
      <SVText isDarkMode={isDarkMode} type="section">
        حول التطبيق
      </SVText>
      <SVListRow
        isDarkMode={isDarkMode}
        title="الإصدار المثبت"
        value={bidiLtr(`${versionName} (${versionCode})`)}
        style={styles.version}
      />
      <SVButton
        isDarkMode={isDarkMode}
        variant="secondary"
        compact
        icon="refresh-outline"
        title="فحص التحديثات"
        onPress={() => appEvents.emit(MANUAL_UPDATE_CHECK_EVENT)}
      />
    </SVSurface>
  );
}

const styles = StyleSheet.create({
  card: { padding: SV_SPACE[4], gap: SV_SPACE[2] },
  version: { paddingHorizontal: 0 },
});
