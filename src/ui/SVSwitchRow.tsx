import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import type { Answered } from "./justShown";
import { rowFrame, RowHead } from "./rowParts";
import type { SVIconName } from "./SVIcon";
import { SVPressable } from "./SVPressable";
import { faded, ON_FILL, themedStyles } from "./theme";

export interface SVSwitchRowProps {
  isDarkMode: boolean;
  title: string;
  subtitle?: string;
  icon?: SVIconName;
  value: boolean;
  onValueChange: (value: boolean) => void;
  disabled?: boolean;
  /** What appears together with the switch, and must have been seen before a press counts. */
  answers?: Answered;
  divider?: boolean;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

/** A setting that is on or off; the whole row switches it. */
export function SVSwitchRow({
  isDarkMode,
  title,
  subtitle,
  icon,
  value,
  onValueChange,
  disabled = false,
  answers,
  divider = false,
  style,
  testID,
}: SVSwitchRowProps) {
  const styles = stylesOf(isDarkMode);
  return (
    <SVPressable
      role="switch"
      aria-checked={value}
      aria-label={title}
      disabled={disabled}
      answers={answers}
      onPress={() => onValueChange(!value)}
      style={[rowFrame(isDarkMode, divider), disabled && styles.disabled, style]}
      testID={testID}
    >
      <RowHead isDarkMode={isDarkMode} title={title} subtitle={subtitle} icon={icon} />
      <View style={[styles.track, value && styles.trackOn]}>
        <View style={[styles.thumb, value && styles.thumbOn]} />
      </View>
    </SVPressable>
  );
}

const stylesOf = themedStyles(({ colors, radius }) =>
  StyleSheet.create({
    disabled: faded,
    track: {
      width: 48,
      height: 28,
      padding: 4,
      alignItems: "flex-end",
      borderWidth: 2,
      borderColor: colors.textMuted,
      borderRadius: radius.pill,
    },
    trackOn: { alignItems: "flex-start", borderColor: colors.primary, backgroundColor: colors.primary },
    thumb: { width: 16, height: 16, borderRadius: radius.pill, backgroundColor: colors.textMuted },
    thumbOn: { backgroundColor: ON_FILL },
  }),
);
