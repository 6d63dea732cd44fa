/*
 * Draws a button whose icon and accessibility label name what a press will do, not the present
 * state.
 */
import { StyleSheet } from "react-native";
import { SV_SIZE, SVIcon, SVPressable, useSVTheme } from "../../ui";

interface PasswordEyeProps {
  /** The field's label. */
  label: string;
  /**
   * Owned by the parent. A press only calls `onPress`, and the button changes once the parent
   * passes the flipped value: true offers to show, false to hide.
   */
  isHidden: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** The button inside a password field that shows or hides what was typed. */
export function PasswordEye({ label, isHidden, disabled, onPress }: PasswordEyeProps) {
  const { colors } = useSVTheme();
  return (
    <SVPressable
      aria-label={`${isHidden ? "إظهار" : "إخفاء"} ${label}`}
      disabled={disabled}
      onPress={onPress}
      style={styles.eye}
    >
      <SVIcon name={isHidden ? "eye-outline" : "eye-off-outline"} size={20} color={colors.textMuted} />
    </SVPressable>
  );
}

const styles = StyleSheet.create({
  eye: { width: SV_SIZE.iconControl, height: SV_SIZE.touch, alignItems: "center", justifyContent: "center" },
});
