/*
 * Shows a value beside or under its label, with a button that copies it and turns into a tick for
 * a moment. The value becomes text first, and two hooks then work on that text: `useSeen` lags
 * behind when it changes, so that a press copies what the user was aiming at, and `useCopy` writes
 * to the clipboard and remembers what was copied. The tick depends on comparing the remembered
 * text with the one that is shown now.
 */
import { useEffect, useRef, useState } from "react";
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { text } from "../lib/text";
import { SEEING_MS } from "../platform/appState";
import { writeClipboard } from "../platform/clipboard";
import { Text } from "../platform/Text";
import { makeStyles, useSVTheme } from "./darkMode";
import { ltrText, row, rtlText } from "./rtl";
import { SVIcon } from "./SVIcon";
import { SVPressable, type SVPressableProps } from "./SVPressable";
import { SVReadTogether } from "./SVReadTogether";

export interface SVCopyValueProps extends Pick<SVPressableProps, "belowOutcomes"> {
  isDarkMode?: boolean;
  value: unknown;
  /**
   * If it is empty, no label is drawn, and the button's name for screen readers uses a general
   * word instead.
   */
  label?: string;
  compact?: boolean;
  /** The label above a large value. */
  prominent?: boolean;
  /** Only the copy button. */
  iconOnly?: boolean;
  /** "polite" for a value that arrives by itself: screen readers then read it aloud. */
  "aria-live"?: "polite";
  style?: StyleProp<ViewStyle>;
}

const CONFIRMATION_MS = 1200;

/** A reference, code or number with a button that copies it. Draws nothing without a value. */
export function SVCopyValue({
  isDarkMode,
  value,
  label = "المرجع",
  compact = false,
  prominent = false,
  iconOnly = false,
  belowOutcomes,
  "aria-live": live,
  style,
}: SVCopyValueProps) {
  const [copied, copy] = useCopy();
  const styles = useStyles(isDarkMode);
  const { colors } = useSVTheme(isDarkMode);
  const shown = text(value);
  const seen = useSeen(shown);
  // Compares texts instead of keeping a flag, so a tick never stands beside a value that wasn't
  // copied. If "A" was copied and the value becomes "B", the tick goes at once. A press just after
  // the change still copies "A", and shows no tick beside "B".
  const isCopied = copied === shown;
  // Must stay below the hooks, since React needs the same hooks in each render, also when the
  // value is empty.
  if (!shown) return null;

  // `prominent` wins over `compact` for the layout and the texts.
  const small = compact && !prominent;
  const iconSize = iconOnly ? 20 : compact ? 14 : 16;
  // `seen` is still empty just after a first value has arrived in place of none; `shown` is copied
  // then. The usual button of 32 gets 6 more on each side by `hitSlop`, so 44 can be pressed.
  const copyButton = (buttonStyle: StyleProp<ViewStyle>) => (
    <SVPressable
      aria-label={isCopied ? "تم النسخ" : `نسخ ${label || "القيمة"}`}
      hitSlop={iconOnly ? undefined : 6}
      belowOutcomes={belowOutcomes}
      onPress={() => copy(seen || shown)}
      style={buttonStyle}
    >
      <SVIcon
        name={isCopied ? "checkmark" : "copy-outline"}
        size={iconSize}
        color={isCopied ? colors.success : colors.primary}
      />
    </SVPressable>
  );
  // This button is as large as `size.touch` by itself, so it needs no `hitSlop`. Without the row
  // around it, `aria-live` isn't used.
  if (iconOnly) return copyButton([styles.iconOnly, style]);

  // `trim` removes the space that an empty label would leave before the value.
  return (
    <SVReadTogether
      aria-label={`${label} ${shown}`.trim()}
      aria-live={live}
      style={[styles.row, small && styles.smallRow, prominent && styles.column, style]}
    >
      {label ? (
        <Text style={[styles.label, small && styles.smallLabel, prominent && styles.prominentLabel]}>
          {label}
        </Text>
      ) : null}
      <View style={[styles.valueArea, prominent ? styles.under : styles.beside]}>
        <Text
          selectable
          // Android's screen reader reads a selectable text as an item of its own, and this one before its label.
          importantForAccessibility="no-hide-descendants"
          numberOfLines={1}
          adjustsFontSizeToFit={prominent}
          minimumFontScale={0.75}
          style={[styles.value, small && styles.smallValue, prominent && styles.prominentValue]}
        >
          {shown}
        </Text>
        {copyButton([styles.button, small && styles.smallButton, prominent && styles.prominentButton])}
      </View>
    </SVReadTogether>
  );
}

/** The value that the user aims at: a new value only replaces the old one after 0.6 s, when the user could see it. */
function useSeen(shown: string): string {
  const [seen, setSeen] = useState(shown);
  useEffect(() => {
    // Also reached when the value returns to the old one before the time is up: the cleanup has
    // stopped the timer, and nothing needs to change.
    if (seen === shown) return undefined;
    const timer = setTimeout(() => setSeen(shown), SEEING_MS);
    // Each new value starts the wait again. If values follow each other faster than that, `seen`
    // stays at the old one until they come to rest.
    return () => clearTimeout(timer);
  }, [seen, shown]);
  return seen;
}

/** Copies a text. The first result is that text for 1.2 s after it was copied, else null. */
function useCopy(): [string | null, (content: string) => Promise<void>] {
  const [copied, setCopied] = useState<string | null>(null);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Stops a timer that is still running when the component is removed.
  useEffect(() => () => clearTimeout(timer.current), []);

  async function copy(content: string) {
    try {
      await writeClipboard(content);
    } catch {
      // Without a copy there is no tick. The confirmation of an earlier copy runs on to its end.
      return;
    }
    setCopied(content);
    // Otherwise the timer of an earlier copy would end this confirmation too soon: after presses
    // at 0 s and 1 s, the tick would go at 1.2 s instead of 2.2 s.
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setCopied(null), CONFIRMATION_MS);
  }
  return [copied, copy];
}

/**
 * The label's fixed width, 104 or 72 if small, lines up the values of several rows under each
 * other, and `beside` gives the value the rest of the row. In a column, the label is as wide as
 * its text, and `under` stretches the value across the full width.
 */
const useStyles = makeStyles(({ colors, size, space }) =>
  StyleSheet.create({
    iconOnly: {
      alignSelf: "center",
      minWidth: size.touch,
      minHeight: size.touch,
      alignItems: "center",
      justifyContent: "center",
    },
    row: { ...row, gap: space[2], minHeight: 48 },
    smallRow: { minHeight: 40 },
    column: { flexDirection: "column", alignItems: "flex-end", gap: space[1] },
    label: {
      ...rtlText,
      width: 104,
      fontSize: 11,
      lineHeight: 16,
      fontWeight: "800",
      color: colors.textMuted,
    },
    smallLabel: { width: 72 },
    prominentLabel: { width: "auto", fontSize: 12, lineHeight: 19 },
    valueArea: { flexDirection: "row", alignItems: "center", gap: space[2] },
    beside: { flex: 1 },
    under: { alignSelf: "stretch" },
    value: { ...ltrText, flex: 1, fontSize: 13, lineHeight: 18, fontWeight: "900", color: colors.text },
    smallValue: { fontSize: 12 },
    prominentValue: { fontSize: 18, lineHeight: 28 },
    button: {
      width: 32,
      height: 32,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: 10,
      backgroundColor: colors.primarySoft,
    },
    smallButton: { width: 29, height: 29, borderRadius: 9 },
    prominentButton: { width: size.touch, height: size.touch },
  }),
);
