import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { row } from "./rtl";
import { SVIcon, type SVIconName } from "./SVIcon";
import { SVPressable } from "./SVPressable";
import { SVText } from "./SVText";
import { getSVTheme, ON_FILL, themedStyles } from "./theme";

export interface SVSwitchRowProps {
  isDarkMode: boolean;
  title: string;
  subtitle?: string;
  icon?: SVIconName;
  value: boolean;
  onValueChange: (value: boolean) => void;
  disabled?: boolean;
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
      onPress={() => onValueChange(!value)}
      style={[styles.row, divider && styles.divider, disabled && styles.disabled, style]}
      testID={testID}
    >
      {icon ? (
        <View style={styles.iconBox}>
          <SVIcon name={icon} size={19} color={getSVTheme(isDarkMode).colors.primary} />
        </View>
      ) : null}
      <View style={styles.texts}>
        <SVText isDarkMode={isDarkMode} style={styles.title}>
          {title}
        </SVText>
        {subtitle ? (
          <SVText isDarkMode={isDarkMode} type="meta" color="textMuted">
            {subtitle}
          </SVText>
        ) : null}
      </View>
      <View style={[styles.track, value && styles.trackOn]}>
        <View style={[styles.thumb, value && styles.thumbOn]} />
      </View>
    </SVPressable>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    row: { ...row, gap: space[3], minHeight: 62, paddingHorizontal: space[4], paddingVertical: space[2] },
    divider: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.line },
    disabled: { opacity: 0.46 },
    iconBox: {
      width: 38,
      height: 38,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    texts: { flex: 1 },
    title: { fontWeight: "800" },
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
