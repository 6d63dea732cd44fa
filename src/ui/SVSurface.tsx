/*
 * Draws a rounded box whose background follows its variant and, if one is given, a forced light or
 * dark mode. The styles are layered from general to specific, so the caller's style wins over
 * variant, radius and border.
 */
import type { ReactNode } from "react";
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { InTheme, makeStyles } from "./darkMode";
import { SHADOW, SV_RADIUS } from "./theme";

type SVSurfaceVariant = "default" | "raised" | "interactive" | "subtle" | "transparent";

export interface SVSurfaceProps {
  isDarkMode?: boolean;
  children?: ReactNode;
  variant?: SVSurfaceVariant;
  /**
   * The name of a step in `SV_RADIUS`, not a number of points; a name that isn't there falls back
   * to `lg`.
   */
  radius?: keyof typeof SV_RADIUS;
  bordered?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A card around grouped content. */
export function SVSurface({
  isDarkMode,
  children,
  variant = "default",
  radius = "lg",
  bordered = false,
  style,
}: SVSurfaceProps) {
  // The hook runs above the `InTheme` rendered below, so it gets the same `isDarkMode` as an
  // argument.
  const styles = useStyles(isDarkMode);
  return (
    <InTheme isDarkMode={isDarkMode}>
      <View
        style={[
          styles.surface,
          styles[variant] ?? styles.default,
          { borderRadius: SV_RADIUS[radius] ?? SV_RADIUS.lg },
          bordered && styles.bordered,
          style,
        ]}
      >
        {children}
      </View>
    </InTheme>
  );
}

/**
 * `overflow: "hidden"` cuts the children off at the rounded corners.
 */
const useStyles = makeStyles(({ colors, elevation }) =>
  StyleSheet.create({
    surface: { overflow: "hidden" },
    default: { backgroundColor: colors.surface },
    raised: { backgroundColor: colors.surfaceRaised, shadowColor: SHADOW, ...elevation.low },
    interactive: { backgroundColor: colors.surfaceInteractive },
    subtle: { backgroundColor: colors.surfaceSubtle },
    transparent: { backgroundColor: "transparent" },
    bordered: { borderWidth: 1, borderColor: colors.line },
  }),
);
