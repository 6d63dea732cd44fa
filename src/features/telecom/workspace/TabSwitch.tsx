/*
 * Draws the two workspace tabs and reports which one was pressed. The selection is held by the
 * parent and comes back as `selected`, so a press changes nothing here until the parent passes the
 * new value. The colours follow the `isDarkMode` prop, which is also handed on to the label.
 */
import { StyleSheet, View } from "react-native";
import { dismissKeyboard } from "../../../platform/keyboard";
import { row } from "../../../ui/rtl";
import { SVPressable } from "../../../ui/SVPressable";
import { SVText } from "../../../ui/SVText";
import { ON_FILL, themedStyles } from "../../../ui/theme";
import type { TelecomTab } from "../tabs";

/**
 * The ids must be values of the tab type, as they are passed to `onSelect` unchanged.
 */
const TABS: readonly { id: TelecomTab; label: string }[] = [
  { id: "recharge", label: "السداد" },
  { id: "packages", label: "الباقات" },
];

interface TabSwitchProps {
  isDarkMode: boolean;
  selected: TelecomTab;
  /**
   * Also called when the selected tab is pressed again.
   */
  onSelect: (tab: TelecomTab) => void;
}

export function TabSwitch({ isDarkMode, selected, onSelect }: TabSwitchProps) {
  const styles = stylesOf(isDarkMode);
  return (
    <View role="tablist" style={styles.tabs}>
      {TABS.map(({ id, label }) => {
        const isSelected = id === selected;
        return (
          <SVPressable
            key={id}
            role="tab"
            aria-selected={isSelected}
            onPress={() => {
              // The keyboard is dismissed before the parent hears of the change.
              dismissKeyboard();
              onSelect(id);
            }}
            style={[styles.tab, isSelected && styles.selected]}
          >
            <SVText
              isDarkMode={isDarkMode}
              align="center"
              color="textSecondary"
              style={[styles.label, isSelected && styles.selectedLabel]}
            >
              {label}
            </SVText>
          </SVPressable>
        );
      })}
    </View>
  );
}

/**
 * Both tabs share the width equally, and the selected label takes the colour meant for text on a
 * filled background.
 */
const stylesOf = themedStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    tabs: {
      ...row,
      gap: space[1],
      padding: space[1],
      borderRadius: radius.md,
      backgroundColor: colors.surfaceInteractive,
    },
    tab: { flex: 1, minHeight: size.touch, justifyContent: "center", borderRadius: radius.sm },
    selected: { backgroundColor: colors.primary },
    label: { fontWeight: "800" },
    selectedLabel: { color: ON_FILL },
  }),
);
