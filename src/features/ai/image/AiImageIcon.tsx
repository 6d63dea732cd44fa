/*
 * Draws a decorative picture icon from plain views: a rounded tile, a frame with a sun and two
 * hills, and a sparkles badge over the corner. The proportions follow `size`, while the colours
 * come from the theme except for the fixed sun colour and `ON_FILL`. The tile is hidden from
 * screen readers, so text beside it has to carry the meaning.
 */
import { StyleSheet, View } from "react-native";
import { ON_FILL, SVIcon, useSVTheme } from "../../../ui";

const SUN = "#F4BE62";

export function AiImageIcon({ size = 24 }: { size?: number }) {
  const { colors } = useSVTheme();
  // The tile leaves 7 points around the frame's width but is at least 30 wide: size 24 gives 38,
  // size 10 gives 30.
  const side = Math.max(30, size + 14);
  const badge = size * 0.42 + 6;
  // A hill is a square turned by 45 degrees, so one corner becomes the peak. The frame's
  // `overflow: "hidden"` cuts off what reaches past its edges; without it the lower corners would
  // show.
  const hill = (width: number, left: number, opacity: number) => ({
    position: "absolute" as const,
    width,
    height: width,
    left,
    top: size * 0.5,
    opacity,
    borderRadius: size * 0.08,
    backgroundColor: colors.primary,
    transform: [{ rotate: "45deg" }],
  });
  return (
    <View
      aria-hidden
      style={[
        styles.tile,
        { width: side, height: side, borderRadius: side * 0.28, backgroundColor: colors.primarySoft },
      ]}
    >
      <View
        style={[
          styles.frame,
          {
            width: size,
            height: size * 0.82,
            borderRadius: size * 0.18,
            borderColor: colors.primary,
            backgroundColor: colors.surfaceRaised,
          },
        ]}
      >
        <View style={[styles.sun, { width: size * 0.2, height: size * 0.2, top: size * 0.12 }]} />
        <View style={hill(size * 0.5, -size * 0.04, 0.55)} />
        <View style={hill(size * 0.62, size * 0.38, 1)} />
      </View>
      <View
        style={[
          styles.badge,
          { width: badge, height: badge, borderRadius: badge / 2, backgroundColor: colors.primaryStrong },
        ]}
      >
        <SVIcon name="sparkles" size={size * 0.42} color={ON_FILL} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  tile: { alignItems: "center", justifyContent: "center" },
  frame: { overflow: "hidden", borderWidth: 1.5 },
  sun: { position: "absolute", left: "18%", borderRadius: 99, backgroundColor: SUN },
  badge: { position: "absolute", top: -3, right: -3, alignItems: "center", justifyContent: "center" },
});
