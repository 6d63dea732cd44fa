import { StyleSheet, type StyleProp, type ViewStyle } from "react-native";
import { makeStyles, useSVTheme } from "./darkMode";
import type { MustHaveSeen } from "./justShown";
import { SVIcon, type SVIconName } from "./SVIcon";
import { SVPressable } from "./SVPressable";
import { faded } from "./theme";

export interface SVIconButtonProps {
  icon: SVIconName;
  /** What accessibility services say; the button shows no text. */
  label: string;
  onPress?: () => void;
  /** Called at once, while `onPress` may wait until what was entered before has been drawn. */
  onPressIn?: () => void;
  /** The icon's colour; `text` when none is given. */
  color?: string;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  mustHaveSeen?: MustHaveSeen;
  testID?: string;
}

/** The square button of the top bar. */
export function SVIconButton({
  icon,
  label,
  onPress,
  onPressIn,
  color,
  disabled = false,
  style,
  mustHaveSeen,
  testID,
}: SVIconButtonProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  return (
    <SVPressable
      aria-label={label}
      mustHaveSeen={mustHaveSeen}
      disabled={disabled}
      hitSlop={4}
      onPress={onPress}
      onPressIn={onPressIn}
      style={[styles.button, disabled && styles.disabled, style]}
      testID={testID}
    >
      <SVIcon name={icon} size={21} color={color ?? colors.text} />
    </SVPressable>
  );
}

const useStyles = makeStyles(({ colors, radius, size }) =>
  StyleSheet.create({
    button: {
      width: size.iconControl,
      height: size.iconControl,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.surfaceInteractive,
    },
    disabled: faded,
  }),
);
