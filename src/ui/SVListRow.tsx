import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from "react-native";
import { row, rtlText } from "./rtl";
import { SVIcon, type SVIconName } from "./SVIcon";
import { SVPressable } from "./SVPressable";
import { getSVTheme, themedStyles } from "./theme";

export interface SVListRowProps {
  isDarkMode: boolean;
  title: string;
  subtitle?: string;
  /** A short value at the left side. */
  value?: string | number;
  icon?: SVIconName;
  iconColor?: string;
  /** Makes the whole row pressable. */
  onPress?: () => void;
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
  const styles = stylesOf(isDarkMode);
  const { colors } = getSVTheme(isDarkMode);
  const hasValue = value !== undefined && value !== "";
  const rowStyle = [styles.row, divider && styles.divider, style];
  const content = (
    <>
      {icon ? (
        <View style={styles.iconBox}>
          <SVIcon name={icon} size={19} color={iconColor ?? colors.primary} />
        </View>
      ) : null}
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        {subtitle ? (
          <Text numberOfLines={1} style={styles.subtitle}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      {hasValue ? (
        <Text numberOfLines={1} style={styles.value}>
          {value}
        </Text>
      ) : null}
      {onPress && showChevron ? <SVIcon name="chevron-back" size={16} color={colors.textMuted} /> : null}
    </>
  );
  return onPress ? (
    <SVPressable onPress={onPress} style={rowStyle} testID={testID}>
      {content}
    </SVPressable>
  ) : (
    <View style={rowStyle} testID={testID}>
      {content}
    </View>
  );
}

const stylesOf = themedStyles(({ colors, radius, space, type }) =>
  StyleSheet.create({
    row: { ...row, gap: space[3], minHeight: 62, paddingHorizontal: space[4], paddingVertical: space[2] },
    divider: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.line },
    iconBox: {
      width: 38,
      height: 38,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    texts: { flex: 1 },
    title: { ...rtlText, ...type.body, fontWeight: "800", color: colors.text },
    subtitle: { ...rtlText, ...type.meta, color: colors.textMuted },
    value: {
      ...rtlText,
      ...type.label,
      maxWidth: "34%",
      textAlign: "left",
      color: colors.textSecondary,
    },
  }),
);
