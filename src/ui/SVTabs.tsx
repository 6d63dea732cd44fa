import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { dismissKeyboard } from "../platform/keyboard";
import { row } from "./rtl";
import { SVBadge } from "./SVBadge";
import { SVIcon, type SVIconName } from "./SVIcon";
import { SVPressable } from "./SVPressable";
import { SVText } from "./SVText";
import { getSVTheme, themedStyles } from "./theme";

export interface SVTab<Key extends string> {
  key: Key;
  label: string;
  icon?: SVIconName;
  /** Shown behind the label unless it is 0. */
  count?: number;
}

export interface SVTabsProps<Key extends string> {
  isDarkMode: boolean;
  tabs: readonly SVTab<Key>[];
  selected: Key;
  onSelect: (key: Key) => void;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Switches between the sections of one screen. */
export function SVTabs<Key extends string>({
  isDarkMode,
  tabs,
  selected,
  onSelect,
  disabled = false,
  style,
}: SVTabsProps<Key>) {
  const styles = stylesOf(isDarkMode);
  const { colors } = getSVTheme(isDarkMode);
  return (
    <View role="tablist" style={[styles.tabs, style]}>
      {tabs.map(({ key, label, icon, count }) => {
        const isSelected = key === selected;
        const color = isSelected ? "primary" : "textMuted";
        return (
          <SVPressable
            key={key}
            role="tab"
            aria-selected={isSelected}
            disabled={disabled}
            onPress={() => {
              dismissKeyboard();
              onSelect(key);
            }}
            style={[styles.tab, isSelected && styles.selected]}
          >
            {icon ? <SVIcon name={icon} size={17} color={colors[color]} /> : null}
            <SVText
              isDarkMode={isDarkMode}
              type="label"
              color={color}
              align="center"
              // Large text needs the second one.
              numberOfLines={2}
              style={styles.label}
            >
              {label}
            </SVText>
            {count ? (
              <SVBadge isDarkMode={isDarkMode} label={count} tone={isSelected ? "primary" : "neutral"} />
            ) : null}
          </SVPressable>
        );
      })}
    </View>
  );
}

const stylesOf = themedStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    tabs: { ...row, padding: space[1], borderRadius: radius.md, backgroundColor: colors.surface },
    tab: {
      ...row,
      flex: 1,
      justifyContent: "center",
      gap: space[1],
      minHeight: size.touch,
      borderRadius: radius.sm,
    },
    selected: { backgroundColor: colors.primarySoft },
    label: { flexShrink: 1 },
  }),
);
