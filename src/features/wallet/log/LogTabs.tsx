/*
 * Draws a row of tabs from a fixed table and marks the one that the parent has chosen. It keeps no
 * state: a press reports the tab's id through onSelect, and the highlight moves once the parent
 * passes a new tab.
 */
import { StyleSheet, View } from "react-native";
import { row } from "../../../ui/rtl";
import { SVIcon, type SVIconName } from "../../../ui/SVIcon";
import { SVPressable } from "../../../ui/SVPressable";
import { SVText } from "../../../ui/SVText";
import { getSVTheme, themedStyles } from "../../../ui/theme";

export type LogTab = "operations" | "report";

/**
 * The order here is the order on the screen. The id is both the React key and the value handed to
 * onSelect.
 */
const TABS: { id: LogTab; label: string; icon: SVIconName }[] = [
  { id: "operations", label: "العمليات", icon: "receipt-outline" },
  { id: "report", label: "التقارير", icon: "analytics-outline" },
];

interface LogTabsProps {
  isDarkMode: boolean;
  tab: LogTab;
  /**
   * Also called when the selected tab is pressed again, so the handler must accept the same id
   * twice.
   */
  onSelect: (tab: LogTab) => void;
}

export function LogTabs({ isDarkMode, tab, onSelect }: LogTabsProps) {
  const styles = stylesOf(isDarkMode);
  const { colors } = getSVTheme(isDarkMode);
  return (
    <View role="tablist" style={styles.tabs}>
      {TABS.map(({ id, label, icon }) => {
        const isSelected = id === tab;
        return (
          <SVPressable
            key={id}
            role="tab"
            aria-selected={isSelected}
            onPress={() => onSelect(id)}
            style={[styles.tab, isSelected && styles.selected]}
          >
            <SVIcon name={icon} size={17} color={isSelected ? colors.primary : colors.textMuted} />
            <SVText isDarkMode={isDarkMode} color={isSelected ? "text" : "textMuted"}>
              {label}
            </SVText>
          </SVPressable>
        );
      })}
    </View>
  );
}

/**
 * Both tabs have flex 1 and so share the width equally, and minHeight keeps them large enough to
 * touch.
 */
const stylesOf = themedStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    tabs: {
      ...row,
      gap: space[1],
      marginHorizontal: space.page,
      padding: space[1],
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    tab: {
      ...row,
      flex: 1,
      justifyContent: "center",
      gap: space[2],
      minHeight: size.touch,
      borderRadius: radius.sm,
    },
    selected: { backgroundColor: colors.primarySoft },
  }),
);
