/*
 * Draws one row of a list: a head with title, subtitle and icon, then a short value and, on a
 * pressable row, a chevron. The content is built once and put either into an `SVPressable` or into
 * a plain `View`, depending on `onPress`. The frame and the hooks get `isDarkMode` directly, while
 * the head gets none and is wrapped in `InTheme` with the rest.
 */
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { Text } from "../platform/Text";
import { InTheme, makeStyles, useSVTheme } from "./darkMode";
import { RowHead, useRowFrame } from "./rowParts";
import { rtlText } from "./rtl";
import { SVIcon, type SVIconName } from "./SVIcon";
import { SVPressable } from "./SVPressable";

export interface SVListRowProps {
  isDarkMode?: boolean;
  title: string;
  subtitle?: string;
  /** A short value at the left side. */
  value?: string | number;
  icon?: SVIconName;
  iconColor?: string;
  /** Makes the whole row pressable. */
  onPress?: () => void;
  /**
   * Has no effect without `onPress`: a row that can't be pressed shows no chevron.
   */
  showChevron?: boolean;
  divider?: boolean;
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

export function SVListRow({
  isDarkMode,
  title,
  subtitle,
  value,
  icon,
  iconColor,
  onPress,
  showChevron = true,
  divider = false,
  style,
  testID,
}: SVListRowProps) {
  const styles = useStyles(isDarkMode);
  const { colors } = useSVTheme(isDarkMode);
  // Only `undefined` and "" count as no value, so a balance of 0 is still shown. A plain truth
  // test would drop it.
  const hasValue = value !== undefined && value !== "";
  const rowFrame = useRowFrame(divider, isDarkMode);
  const content = (
    <>
      <RowHead title={title} subtitle={subtitle} icon={icon} iconColor={iconColor} numberOfLines={1} />
      {hasValue ? (
        <Text numberOfLines={1} style={styles.value}>
          {value}
        </Text>
      ) : null}
      {onPress && showChevron ? <SVIcon name="chevron-back" size={16} color={colors.textMuted} /> : null}
    </>
  );
  // Without `onPress`, the row stays a `View`, so it gets neither the button role nor the dimming
  // of `SVPressable`.
  return (
    <InTheme isDarkMode={isDarkMode}>
      {onPress ? (
        <SVPressable onPress={onPress} style={[rowFrame, style]} testID={testID}>
          {content}
        </SVPressable>
      ) : (
        <View style={[rowFrame, style]} testID={testID}>
          {content}
        </View>
      )}
    </InTheme>
  );
}

const useStyles = makeStyles(({ colors, type }) =>
  StyleSheet.create({
    value: {
      ...rtlText,
      ...type.label,
      maxWidth: "34%",
      textAlign: "left",
      color: colors.textSecondary,
    },
  }),
);
