import { StyleSheet } from "react-native";
import { getSVTheme, row, SVIcon, SVPressable, SVText, themedStyles } from "../../../ui";

interface NorthSwitchProps {
  isDarkMode: boolean;
  isOn: boolean;
  onToggle: () => void;
}

/** Sends the next order through the northern account. */
export function NorthSwitch({ isDarkMode, isOn, onToggle }: NorthSwitchProps) {
  const styles = stylesOf(isDarkMode);
  const { colors } = getSVTheme(isDarkMode);
  return (
    <SVPressable
      role="switch"
      aria-checked={isOn}
      aria-label="عبر الشمال"
      onPress={onToggle}
      style={[styles.switch, isOn && { borderColor: colors.warning }]}
    >
      <SVIcon
        name={isOn ? "navigate-circle" : "navigate-circle-outline"}
        size={20}
        color={isOn ? colors.warning : colors.textMuted}
      />
      <SVText isDarkMode={isDarkMode} color={isOn ? "warning" : "textSecondary"}>
        عبر الشمال
      </SVText>
    </SVPressable>
  );
}

const stylesOf = themedStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    switch: {
      ...row,
      justifyContent: "center",
      gap: space[1],
      minHeight: size.button,
      paddingHorizontal: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
  }),
);
