/*
 * Shows a small spinner beside a text in a live region; the `text` here is the caller's message,
 * not the helper of that name.
 */
import { StyleSheet } from "react-native";
import { row, SV_SPACE, SVLiveRegion, SVSpinner, SVText, useSVTheme } from "../../../ui";

export function LoadingLine({ text }: { text: string }) {
  const { colors } = useSVTheme();
  return (
    <SVLiveRegion style={styles.line}>
      <SVSpinner size="small" color={colors.primary} />
      <SVText color="textMuted">{text}</SVText>
    </SVLiveRegion>
  );
}

const styles = StyleSheet.create({
  line: { ...row, justifyContent: "center", gap: SV_SPACE[3], paddingVertical: SV_SPACE[5] },
});
