/*
 * Draws a row of tabs of which the parent owns the selection. A press closes the keyboard and
 * passes the tab's key to the parent, and the highlight moves once `selected` comes back changed.
 * Text and icon of a tab share one colour, chosen by whether the tab is selected.
 */
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { dismissKeyboard } from "../platform/keyboard";
import { makeStyles, useSVTheme } from "./darkMode";
import { row } from "./rtl";
import { SVBadge } from "./SVBadge";
import { SVIcon, type SVIconName } from "./SVIcon";
import { SVPressable } from "./SVPressable";
import { SVText } from "./SVText";
import { ON_FILL } from "./theme";

export interface SVTab<Key extends string> {
  /**
   * Must be unique among the tabs, as it serves both as React's key and as the value compared with
   * `selected`.
   */
  key: Key;
  label: string;
  icon?: SVIconName;
  /** Shown behind the label unless it is 0. */
  count?: number;
}

export interface SVTabsProps<Key extends string> {
  tabs: readonly SVTab<Key>[];
  /**
   * If no tab has this key, none is highlighted.
   */
  selected: Key;
  onSelect: (key: Key) => void;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Switches between the sections of one screen. */
export function SVTabs<Key extends string>({
  tabs,
  selected,
  onSelect,
  disabled = false,
  style,
}: SVTabsProps<Key>) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  return (
    <View role="tablist" style={[styles.tabs, style]}>
      {tabs.map(({ key, label, icon, count }) => {
        const isSelected = key === selected;
        const color = isSelected ? ON_FILL : colors.textMuted;
        return (
          <SVPressable
            key={key}
            role="tab"
            aria-selected={isSelected}
            disabled={disabled}
            onPress={() => {
              // Runs before the selection changes, while the section with the focused field is
              // still there.
              dismissKeyboard();
              // Also called for the tab that is already selected, so the parent must be able to
              // take the same key again.
              onSelect(key);
            }}
            style={[styles.tab, isSelected && styles.selected]}
          >
            {icon ? <SVIcon name={icon} size={17} color={color} /> : null}
            <SVText
              type="label"
              align="center"
              // Large text needs the second line.
              numberOfLines={2}
              style={[styles.label, { color }]}
            >
              {label}
            </SVText>
            {count ? <SVBadge label={count} /> : null}
          </SVPressable>
        );
      })}
    </View>
  );
}

/**
 * Each tab starts from the width of its content, and spare width is split evenly: with three tabs
 * and 60 points to spare, each grows by 20. `flexShrink` on the label lets a long text wrap
 * instead of pushing the icon or the badge out of the tab.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    tabs: { ...row, padding: space[1], borderRadius: radius.md, backgroundColor: colors.surface },
    // A longer label takes more of the width, and needs no second line.
    tab: {
      ...row,
      flexGrow: 1,
      flexShrink: 1,
      justifyContent: "center",
      gap: space[1],
      minHeight: size.touch,
      paddingHorizontal: space[1],
      borderRadius: radius.sm,
    },
    selected: { backgroundColor: colors.primaryStrong },
    label: { flexShrink: 1 },
  }),
);
