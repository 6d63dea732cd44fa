import { StyleSheet } from "react-native";
import { ON_FILL, SVPressable, SVText, themedStyles } from "../../../ui";

interface PillProps {
  isDarkMode: boolean;
  title: string;
  active: boolean;
  onPress: () => void;
}

/** One of two or three choices beside a heading. */
export function Pill({ isDarkMode, title, active, onPress }: PillProps) {
  const styles = stylesOf(isDarkMode);
  return (
    <SVPressable
      role="radio"
      aria-checked={active}
      onPress={onPress}
      style={[styles.pill, active && styles.active]}
    >
      <SVText
        isDarkMode={isDarkMode}
        color="textSecondary"
        align="center"
        style={[styles.title, active && styles.activeTitle]}
      >
        {title}
      </SVText>
    </SVPressable>
  );
}

const stylesOf = themedStyles(({ colors, radius, size, space }) =>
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
