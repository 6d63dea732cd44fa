/*
 * Draws a button with a title, an optional icon and a spinner in their place while it is loading.
 * The colours are chosen first, as one set of fill, border and content, from the tone if there is
 * one and otherwise from the variant. The content colour then goes to the icon, the title and the
 * spinner alike, so a new variant only has to return such a set. Presses are handled by
 * `SVPressable`.
 */
import { StyleSheet, type PressableProps, type StyleProp, type ViewStyle } from "react-native";
import { Text } from "../platform/Text";
import { makeStyles, useSVTheme } from "./darkMode";
import type { MustHaveSeen } from "./justShown";
import { row } from "./rtl";
import { SVIcon, type SVIconName } from "./SVIcon";
import { SVPressable } from "./SVPressable";
import { SVSpinner } from "./SVSpinner";
import { faded, ON_FILL, type SVPalette } from "./theme";
import { toneColors, type SVTone } from "./tones";

export type SVButtonVariant = "primary" | "secondary" | "ghost" | "danger" | "success";

export interface SVButtonProps {
  isDarkMode?: boolean;
  title: string;
  /** For screen readers, if several buttons have the same title. */
  label?: string;
  icon?: SVIconName;
  onPress?: () => void;
  variant?: SVButtonVariant;
  /** Replaces the variant by a pale fill in the colour of the tone. */
  tone?: SVTone;
  disabled?: boolean;
  /** Blocks presses like `disabled`, but doesn't fade the button. */
  loading?: boolean;
  compact?: boolean;
  /**
   * Applied after the variant's colours and the faded look, so it can override both.
   */
  style?: StyleProp<ViewStyle>;
  hitSlop?: PressableProps["hitSlop"];
  mustHaveSeen?: MustHaveSeen;
  isCancelledByText?: boolean;
  testID?: string;
}

/**
 * While `loading`, the title isn't drawn, but `aria-label` still names the button. If it is
 * `disabled` as well, it is both busy and faded.
 */
export function SVButton({
  isDarkMode,
  title,
  label = title,
  icon,
  onPress,
  variant = "primary",
  tone,
  disabled = false,
  loading = false,
  compact = false,
  style,
  hitSlop,
  mustHaveSeen,
  isCancelledByText,
  testID,
}: SVButtonProps) {
  const styles = useStyles(isDarkMode);
  const { colors } = useSVTheme(isDarkMode);
  // With a tone, `compact` has no influence on the colours, only on the sizes.
  const { fill, border, content } = tone
    ? tintedColors(tone, colors)
    : buttonColors(variant, compact, colors);
  return (
    <SVPressable
      aria-label={label}
      aria-busy={loading}
      mustHaveSeen={mustHaveSeen}
      isCancelledByText={isCancelledByText}
      disabled={disabled || loading}
      hitSlop={hitSlop}
      onPress={onPress}
      style={[
        styles.button,
        compact && styles.compact,
        { backgroundColor: fill, borderColor: border },
        disabled && styles.disabled,
        style,
      ]}
      testID={testID}
    >
      {loading ? (
        <SVSpinner size="small" color={content} />
      ) : (
        <>
          {icon ? <SVIcon name={icon} size={18} color={content} /> : null}
          <Text style={[styles.title, compact && styles.compactTitle, { color: content }]}>{title}</Text>
        </>
      )}
    </SVPressable>
  );
}

/**
 * The border is transparent rather than left out: `styles.button` gives it a width of 1, so tinted
 * and filled buttons have the same size.
 */
function tintedColors(tone: SVTone, colors: SVPalette) {
  const { strong, soft } = toneColors(tone, colors);
  return { fill: soft, border: "transparent", content: strong };
}

function buttonColors(variant: SVButtonVariant, compact: boolean, colors: SVPalette) {
  switch (variant) {
    case "secondary":
      return { fill: colors.surfaceInteractive, border: colors.line, content: colors.text };
    case "ghost":
      return { fill: "transparent", border: "transparent", content: colors.primary };
    // White can't be read on the dark theme's red and green.
    case "danger":
    case "success":
      // The variant's name is also the key in the palette: "danger" reads `colors.danger`. A
      // renamed variant needs a colour of the same name.
      return { fill: colors[variant], border: colors[variant], content: colors.surface };
    default: {
      // The small title needs the darker fill.
      const fill = compact ? colors.primaryStrong : colors.primary;
      // A border in the colour of the fill can't be seen, but keeps the size equal to that of the
      // "secondary" button.
      return { fill, border: fill, content: ON_FILL };
    }
  }
}

/**
 * The heights are minimums, so a long title can wrap and make the button taller. `compact` and
 * `compactTitle` only hold what differs, and must come after `button` and `title` in the lists of
 * styles.
 */
const useStyles = makeStyles(({ radius, size, space }) =>
  StyleSheet.create({
    button: {
      ...row,
      justifyContent: "center",
      gap: space[2],
      minHeight: size.button,
      paddingHorizontal: space[4],
      paddingVertical: space[2],
      borderRadius: radius.md,
      borderWidth: 1,
    },
    compact: { minHeight: 42, paddingHorizontal: space[3] },
    disabled: faded,
    title: {
      flexShrink: 1,
      textAlign: "center",
      writingDirection: "rtl",
      fontSize: 12,
      lineHeight: 18,
      fontWeight: "900",
    },
    compactTitle: { fontSize: 11, lineHeight: 16 },
  }),
);
