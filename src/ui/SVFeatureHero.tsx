/*
 * Draws a bordered card with a heading row and any further content below it. The row holds the
 * icon, the texts and the trailing item within one `SVReadTogether`; the children stay outside
 * that group, so buttons or fields among them aren't part of the heading. Parts that aren't given
 * leave no empty box behind.
 */
import type { ReactNode } from "react";
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { Text } from "../platform/Text";
import { InTheme, makeStyles } from "./darkMode";
import { row, rtlText } from "./rtl";
import { SVReadTogether } from "./SVReadTogether";

export interface SVFeatureHeroProps {
  /**
   * Goes to the card's own styles and to `InTheme`, so that the nodes passed in as icon, badge or
   * children can follow the same theme as the card.
   */
  isDarkMode?: boolean;
  /** A short line above the title. */
  eyebrow?: string;
  title: string;
  description?: string;
  /** A ready icon; the card draws the box around it. */
  icon?: ReactNode;
  /** At the left end, for example a badge. */
  trailing?: ReactNode;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** The card at the top of a feature. */
export function SVFeatureHero({
  isDarkMode,
  eyebrow,
  title,
  description,
  icon,
  trailing,
  children,
  style,
}: SVFeatureHeroProps) {
  // This hook runs outside `InTheme`, which only surrounds what is returned below, so it needs
  // `isDarkMode` itself.
  const styles = useStyles(isDarkMode);
  return (
    <InTheme isDarkMode={isDarkMode}>
      <View style={[styles.card, style]}>
        <SVReadTogether style={styles.row}>
          {icon ? <View style={styles.iconBox}>{icon}</View> : null}
          <View style={styles.texts}>
            {eyebrow ? <Text style={styles.eyebrow}>{eyebrow}</Text> : null}
            <Text style={styles.title}>{title}</Text>
            {description ? <Text style={styles.description}>{description}</Text> : null}
          </View>
          {trailing ? <View style={styles.trailing}>{trailing}</View> : null}
        </SVReadTogether>
        {children}
      </View>
    </InTheme>
  );
}

/**
 * `texts` takes the width that the icon and the trailing item leave, so a long title wraps instead
 * of pushing them out. `minHeight` and `justifyContent` keep a card with nothing but a title from
 * getting too flat, and centre that title.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    card: {
      minHeight: 64,
      justifyContent: "center",
      gap: space[3],
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    row: { ...row, gap: space[3] },
    iconBox: {
      width: 36,
      height: 36,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    texts: { flex: 1 },
    eyebrow: { ...rtlText, fontSize: 10, lineHeight: 14, fontWeight: "900", color: colors.primary },
    title: { ...rtlText, fontSize: 16, lineHeight: 22, fontWeight: "900", color: colors.text },
    description: { ...rtlText, fontSize: 11, lineHeight: 18, fontWeight: "600", color: colors.textMuted },
    trailing: { flexShrink: 0 },
  }),
);
