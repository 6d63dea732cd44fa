/*
 * Draws the bar at the top of a screen: a button at the start, the titles in the middle and a slot
 * for a control at the end. The first place holds the back button, otherwise the menu button,
 * otherwise an empty slot, so the titles keep their place in all three cases. A given `isDarkMode`
 * applies to the bar's own styles and to the controls inside it.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "../platform/Text";
import { InTheme, makeStyles } from "./darkMode";
import { useOutcomeNew } from "./justShown";
import { row, rtlText } from "./rtl";
import { SVIconButton } from "./SVIconButton";

export interface SVTopBarProps {
  isDarkMode?: boolean;
  title: string;
  subtitle?: string;
  /** Wins over `onMenu`. */
  onBack?: () => void;
  /**
   * Has no effect while `onBack` is given.
   */
  onMenu?: () => void;
  /** A small control at the left end, such as an `SVIconButton`. */
  right?: ReactNode;
  /**
   * Lowers the minimum height to 52 points and the title from 18 to 16; the subtitle keeps its
   * size.
   */
  compact?: boolean;
}

export function SVTopBar({
  isDarkMode,
  title,
  subtitle,
  onBack,
  onMenu,
  right,
  compact = false,
}: SVTopBarProps) {
  // Only the back button gets this, as its `mustHaveSeen`; the menu button takes presses without
  // it.
  const isOutcomeNew = useOutcomeNew();
  const styles = useStyles(isDarkMode);
  return (
    <InTheme isDarkMode={isDarkMode}>
      <View style={[styles.bar, compact && styles.compactBar]}>
        {onBack ? (
          <SVIconButton icon="arrow-forward" label="رجوع" mustHaveSeen={isOutcomeNew} onPress={onBack} />
        ) : onMenu ? (
          <SVIconButton icon="menu-outline" label="فتح القائمة" onPress={onMenu} />
        ) : (
          <View style={styles.slot} />
        )}
        <View style={styles.titles}>
          <Text role="heading" numberOfLines={1} style={[styles.title, compact && styles.compactTitle]}>
            {title}
          </Text>
          {subtitle ? (
            <Text numberOfLines={1} style={styles.subtitle}>
              {subtitle}
            </Text>
          ) : null}
        </View>
        <View style={styles.slot}>{right}</View>
      </View>
    </InTheme>
  );
}

/**
 * `slot` has a fixed width and is drawn even when `right` is empty, which keeps the titles from
 * spreading to the edge. The titles take what is left, and each is cut off after one line.
 */
const useStyles = makeStyles(({ colors, size, space, type }) =>
  StyleSheet.create({
    bar: {
      ...row,
      minHeight: size.topBar,
      paddingHorizontal: space.page,
      paddingVertical: space[1],
      gap: space[3],
    },
    compactBar: { minHeight: 52 },
    slot: {
      width: size.iconControl,
      minHeight: size.iconControl,
      alignItems: "center",
      justifyContent: "center",
    },
    titles: { flex: 1 },
    title: { ...rtlText, color: colors.text, fontSize: 18, lineHeight: 24, fontWeight: "900" },
    compactTitle: { fontSize: 16, lineHeight: 21 },
    subtitle: { ...rtlText, ...type.meta, color: colors.textMuted },
  }),
);
