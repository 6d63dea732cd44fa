/*
 * Shows a web address in a box, with one button that copies it and one that opens it. Two forms of
 * the address are kept apart: the text as it was given is shown and copied, while the normalized
 * one is only used for opening. If normalizing gives no address, the second button is disabled,
 * has another label and a muted icon, but copying still works.
 */
import { useState } from "react";
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { text } from "../lib/text";
import { writeClipboard } from "../platform/clipboard";
import { Text } from "../platform/Text";
import { makeStyles, useSVTheme } from "./darkMode";
import { normalizeExternalHttpUrl, openExternalHttpUrl } from "./externalAddress";
import { ltrText, rtlText } from "./rtl";
import { SVIcon } from "./SVIcon";
import { SVPressable } from "./SVPressable";
import { faded } from "./theme";

export interface SVExternalLinkValueProps {
  isDarkMode?: boolean;
  value: unknown;
  /**
   * Only the heading in the box. The names of the two buttons for screen readers are fixed.
   */
  label?: string;
  style?: StyleProp<ViewStyle>;
}

/** A web address that can be copied as it is written, and opened if it is valid. Draws nothing without a value. */
export function SVExternalLinkValue({
  isDarkMode,
  value,
  label = "الرابط",
  style,
}: SVExternalLinkValueProps) {
  // True from the press until the attempt to open has ended. It disables the button meanwhile, so
  // a second press can't open the address again.
  const [isOpening, setOpening] = useState(false);
  const styles = useStyles(isDarkMode);
  const { colors } = useSVTheme(isDarkMode);
  const shown = text(value);
  // Stands after the hooks, which have to run in each render, even without a value.
  if (!shown) return null;

  // Normalized anew in each render, so the state of the button follows a changed value.
  const address = normalizeExternalHttpUrl(shown);
  // `catch` turns a failure into a normal result, so no rejection is left unhandled, and `finally`
  // enables the button again in both cases.
  const open = () => {
    setOpening(true);
    // If no app opens the address, the user can still copy it.
    openExternalHttpUrl(address)
      .catch(() => false)
      .finally(() => setOpening(false));
  };
  return (
    <View style={[styles.box, style]}>
      <Text style={styles.label}>{label}</Text>
      <View style={styles.row}>
        <Text selectable numberOfLines={1} ellipsizeMode="middle" style={styles.address}>
          {shown}
        </Text>
        <SVPressable
          aria-label="نسخ الرابط"
          hitSlop={5}
          onPress={() => writeClipboard(shown).catch(() => undefined)}
          style={styles.button}
        >
          <SVIcon name="copy-outline" size={16} color={colors.primary} />
        </SVPressable>
        <SVPressable
          role="link"
          aria-label={address ? "فتح الرابط" : "الرابط غير صالح للفتح"}
          aria-busy={isOpening}
          disabled={!address || isOpening}
          hitSlop={5}
          onPress={open}
          style={[styles.button, (!address || isOpening) && styles.disabled]}
        >
          <SVIcon name="open-outline" size={17} color={address ? colors.primary : colors.textMuted} />
        </SVPressable>
      </View>
    </View>
  );
}

/**
 * `flex: 1` gives the address the width that the two buttons leave. A longer one is cut in the
 * middle, so its host and its end stay readable. The buttons measure 34, and with a `hitSlop` of 5
 * on each side 44 can be pressed.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    box: {
      gap: space[1],
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceSubtle,
    },
    label: { ...rtlText, fontSize: 11, lineHeight: 16, fontWeight: "800", color: colors.textMuted },
    row: { flexDirection: "row", alignItems: "center", gap: space[2] },
    address: {
      ...ltrText,
      flex: 1,
      fontSize: 12,
      lineHeight: 18,
      fontWeight: "700",
      color: colors.textSecondary,
    },
    button: {
      width: 34,
      height: 34,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
      backgroundColor: colors.primarySoft,
    },
    disabled: faded,
  }),
);
