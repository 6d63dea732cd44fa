import { StyleSheet, View } from "react-native";
import { getSVTheme, row, SVSpinner, SVText, themedStyles } from "../../../../ui";

interface SVAiProgressProps {
  isDarkMode: boolean;
  title?: string;
  detail?: string;
}

export function SVAiProgress({ isDarkMode, title = "جاري تنفيذ الطلب", detail }: SVAiProgressProps) {
  const styles = stylesOf(isDarkMode);
  return (
    <View role="progressbar" aria-label={title} style={styles.banner}>
      <SVSpinner size="small" color={getSVTheme(isDarkMode).colors.primary} />
      <View style={styles.texts}>
        <SVText isDarkMode={isDarkMode} style={styles.title}>
          {title}
        </SVText>
        {detail ? (
          <SVText isDarkMode={isDarkMode} type="label" color="textSecondary">
            {detail}
          </SVText>
        ) : null}
      </View>
    </View>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    banner: {
      ...row,
      gap: space[3],
      padding: space[3],
      borderRadius: radius.md,
      backgroundColor: colors.primarySoft,
    },
    texts: { flex: 1 },
    title: { fontWeight: "800" },
  }),
);
