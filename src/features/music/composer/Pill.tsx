/*
 * Draws a single radio button in the shape of a pill. It doesn't remember whether it is chosen:
 * `active` sets both the look and `aria-checked`, so the parent has to wrap the pills in a
 * radiogroup and keep one of them active.
 */
import { StyleSheet } from "react-native";
import { makeStyles, ON_FILL, SVPressable, SVText } from "../../../ui";

interface PillProps {
  title: string;
  active: boolean;
  /**
   * Isn't held back while the pill is active, so the handler must accept the current choice again.
   */
  onPress: () => void;
}

/** One of two or three choices beside a heading. */
export function Pill({ title, active, onPress }: PillProps) {
  const styles = useStyles();
  return (
    <SVPressable
      role="radio"
      aria-checked={active}
      onPress={onPress}
      style={[styles.pill, active && styles.active]}
    >
      <SVText color="textSecondary" align="center" style={[styles.title, active && styles.activeTitle]}>
        {title}
      </SVText>
    </SVPressable>
  );
}

/**
 * `active` comes after `pill` in the style array, so its colours win.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    pill: {
      minWidth: 68,
      minHeight: size.touch,
      justifyContent: "center",
      paddingHorizontal: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.pill,
      backgroundColor: colors.surfaceInteractive,
    },
    active: { borderColor: colors.primary, backgroundColor: colors.primary },
    title: { fontWeight: "800" },
    activeTitle: { color: ON_FILL },
  }),
);
