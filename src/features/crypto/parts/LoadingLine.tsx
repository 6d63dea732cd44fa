import { ActivityIndicator, StyleSheet, View } from "react-native";
import { row } from "../../../ui/rtl";
import { SVText } from "../../../ui/SVText";
import { getSVTheme, SV_SPACE } from "../../../ui/theme";

export function LoadingLine({ isDarkMode, text }: { isDarkMode: boolean; text: string }) {
  return (
    <View aria-live="polite" style={styles.line}>
      <ActivityIndicator size="small" color={getSVTheme(isDarkMode).colors.primary} />
      <SVText isDarkMode={isDarkMode} color="textMuted">
        {text}
      </SVText>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { ...row, justifyContent: "center", gap: SV_SPACE[3], paddingVertical: SV_SPACE[5] },
});
