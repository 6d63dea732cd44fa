import { StyleSheet, View } from "react-native";
import { getSVTheme, row, SV_SPACE, SVSpinner, SVText } from "../../../ui";

export function LoadingLine({ isDarkMode, text }: { isDarkMode: boolean; text: string }) {
  return (
    <View aria-live="polite" style={styles.line}>
      <SVSpinner size="small" color={getSVTheme(isDarkMode).colors.primary} />
      <SVText isDarkMode={isDarkMode} color="textMuted">
        {text}
      </SVText>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { ...row, justifyContent: "center", gap: SV_SPACE[3], paddingVertical: SV_SPACE[5] },
});
