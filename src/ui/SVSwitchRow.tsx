/*
 * Draws a row with a title and a switch that keeps no state of its own. A press reports the
 * opposite of `value`, and the switch moves only when the parent passes the new value back. The
 * drawn track and thumb take no presses themselves; the pressable row around them does.
 */
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { makeStyles } from "./darkMode";
import type { MustHaveSeen } from "./justShown";
import { RowHead, useRowFrame } from "./rowParts";
import type { SVIconName } from "./SVIcon";
import { SVPressable } from "./SVPressable";
import { faded, ON_FILL } from "./theme";

export interface SVSwitchRowProps {
  title: string;
  subtitle?: string;
  icon?: SVIconName;
  value: boolean;
  /**
   * Gets the wanted value, not the current one: a press while `value` is false passes true. A
   * parent that ignores the call leaves the switch where it was.
   */
  onValueChange: (value: boolean) => void;
  disabled?: boolean;
  /** What appears together with the switch, and must have been seen before a press counts. */
  mustHaveSeen?: MustHaveSeen;
  divider?: boolean;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

/** A setting that is on or off; the whole row switches it. */
export function SVSwitchRow({
  title,
  subtitle,
  icon,
  value,
  onValueChange,
  disabled = false,
  mustHaveSeen,
  divider = false,
  style,
  testID,
}: SVSwitchRowProps) {
  const styles = useStyles();
  const rowFrame = useRowFrame(divider);
  return (
    <SVPressable
      role="switch"
      aria-checked={value}
      aria-label={title}
      disabled={disabled}
      mustHaveSeen={mustHaveSeen}
      onPress={() => onValueChange(!value)}
      style={[rowFrame, disabled && styles.disabled, style]}
      testID={testID}
    >
      <RowHead title={title} subtitle={subtitle} icon={icon} />
      <View style={[styles.track, value && styles.trackOn]}>
        <View style={[styles.thumb, value && styles.thumbOn]} />
      </View>
    </SVPressable>
  );
}

/**
 * The border of 2 and the padding of 4 on both sides leave 48 - 12 = 36 points of width and 28 -
 * 12 = 16 of height. The thumb of 16 thus fills the height and travels 20 points when `alignItems`
 * changes. A change to one of these sizes needs the others to follow.
 */
const useStyles = makeStyles(({ colors, radius }) =>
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
