/*
 * Draws a switch whose state belongs to the parent: it shows `isOn` and reports a press, but
 * changes nothing itself. The icon, the text and the border change together with that value.
 */
import { StyleSheet } from "react-native";
import { makeStyles, row, SVIcon, SVPressable, SVText, useSVTheme } from "../../../ui";

interface NorthSwitchProps {
  isOn: boolean;
  /**
   * Gets no new value, so the parent has to flip its own.
   */
  onToggle: () => void;
}

/** Sends the next order through the northern account. */
export function NorthSwitch({ isOn, onToggle }: NorthSwitchProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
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
      <SVText color={isOn ? "warning" : "textSecondary"}>عبر الشمال</SVText>
    </SVPressable>
  );
}

/**
 * The line colour here is the border when off; the warning colour comes later in the style array
 * and so replaces it when on.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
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
