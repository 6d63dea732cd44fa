import { StatusBar, StyleSheet, Text, View } from "react-native";
import { getSVTheme, ON_FILL, themedStyles } from "../../ui/theme";

/** Shown until the start-up knows whether somebody is signed in. */
export function BootScreen({ isDarkMode }: { isDarkMode: boolean }) {
  const styles = getStyles(isDarkMode);
  return (
    <View style={styles.page}>
      <StatusBar translucent backgroundColor="transparent" barStyle={getSVTheme(isDarkMode).statusBarStyle} />
      <View style={styles.tile}>
        <Text style={styles.mark}>SV</Text>
      </View>
      <Text style={styles.title}>Sarvo</Text>
      <Text style={styles.text}>جاري تشغيل التطبيق…</Text>
    </View>
  );
}

const getStyles = themedStyles(({ colors, type, space, radius }) =>
  StyleSheet.create({
    page: {
      flex: 1,
      alignItems: "center",
      justifyContent: "center",
      gap: space[2],
      backgroundColor: colors.canvas,
    },
    tile: {
      width: 76,
      height: 76,
      borderRadius: radius.xl,
      alignItems: "center",
      justifyContent: "center",
      marginBottom: space[2],
      backgroundColor: colors.primary,
    },
    mark: { ...type.hero, color: ON_FILL },
    title: { ...type.title, color: colors.text },
    text: { ...type.body, color: colors.textMuted, writingDirection: "rtl" },
  }),
);
