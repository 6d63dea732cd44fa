/*
 * Draws a badge from plain views and one icon: a play sign in an outlined screen, with three short
 * bars beneath it, coloured from the current theme. The badge, the screen, the play sign and the
 * widths of the bars are derived from size, so they grow together, while the gaps, the outline and
 * the height of the bars stay fixed.
 */
import { StyleSheet, View } from "react-native";
import { row, SVIcon, useSVTheme } from "../../../ui";

export function AiVideoIcon({ size = 24 }: { size?: number }) {
  const { colors } = useSVTheme();
  // Leaves 12 around the screen's width, but never falls below 28: a size of 24 gives 36, a size
  // of 10 gives 28.
  const side = Math.max(28, size + 12);
  return (
    <View
      aria-hidden
      style={[
        styles.badge,
        { width: side, height: side, borderRadius: side * 0.28, backgroundColor: colors.primarySoft },
      ]}
    >
      <View
        style={[
          styles.screen,
          {
            width: size,
            height: size * 0.66,
            borderRadius: size * 0.18,
            borderColor: colors.primary,
          },
        ]}
      >
        <SVIcon name="play" size={size * 0.38} color={colors.primary} />
      </View>
      <View style={styles.bars}>
        {[0.12, 0.24, 0.12].map((width, index) => (
          <View key={index} style={[styles.bar, { width: size * width, backgroundColor: colors.primary }]} />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: { alignItems: "center", justifyContent: "center", gap: 2 },
  screen: { alignItems: "center", justifyContent: "center", borderWidth: 1.5 },
  bars: { ...row, gap: 2 },
  bar: { height: 2, borderRadius: 1 },
});
