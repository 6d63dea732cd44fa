import { StyleSheet } from "react-native";
import { getSVTheme, row, SV_SPACE, SVLiveRegion, SVSpinner, SVText } from "../../../ui";

export function LoadingLine({ isDarkMode, text }: { isDarkMode: boolean; text: string }) {
  return (
    <SVLiveRegion style={styles.line}>
      <SVSpinner size="small" color={getSVTheme(isDarkMode).colors.primary} />
      <SVText isDarkMode={isDarkMode} color="textMuted">
        {text}
      </SVText>
    </SVLiveRegion>
  );
}

const styles = StyleSheet.create({
  line: { ...row, justifyContent: "center", gap: SV_SPACE[3], paddingVertical: SV_SPACE[5] },
});
