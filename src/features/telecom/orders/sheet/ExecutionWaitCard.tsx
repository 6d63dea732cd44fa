import { StyleSheet } from "react-native";
import { SVLiveRegion, SVSpinner, SVText, themedStyles } from "../../../../ui";

/** Covers the sheet while an order is being sent. */
export function ExecutionWaitCard({ isDarkMode }: { isDarkMode: boolean }) {
  const styles = stylesOf(isDarkMode);
  return (
    <SVLiveRegion style={styles.cover}>
      <SVSpinner size="large" color={styles.spinner.color} />
      <SVText isDarkMode={isDarkMode} type="section" align="center">
        جاري التنفيذ
      </SVText>
    </SVLiveRegion>
  );
}

const stylesOf = themedStyles(({ colors, space }) =>
  StyleSheet.create({
    cover: {
      ...StyleSheet.absoluteFill,
      alignItems: "center",
      justifyContent: "center",
      gap: space[3],
      backgroundColor: colors.surface,
    },
    spinner: { color: colors.primary },
  }),
);
