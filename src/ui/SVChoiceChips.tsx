/*
 * Draws a group of chips that work like radio buttons. The component keeps no selection of its
 * own: a press passes the chip's value to `onSelect`, and the chip only looks selected once the
 * parent hands that value back as `selected`. The chips are built once and then placed either in a
 * row that scrolls or in one that wraps.
 */
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { makeStyles, useSVTheme } from "./darkMode";
import { row } from "./rtl";
import { SVIcon, type SVIconName } from "./SVIcon";
import { SVPressable } from "./SVPressable";
import { SVScrollRow } from "./SVScrollRow";
import { SVText } from "./SVText";
import { faded } from "./theme";

export interface SVChoice<T extends string> {
  /**
   * Must be unique within the choices, as it is the React key and decides which chip is selected.
   * Two equal values would both look selected.
   */
  value: T;
  label: string;
  icon?: SVIconName;
  /**
   * Doesn't affect the selection: a disabled choice that is selected is marked and faded at once.
   */
  disabled?: boolean;
}

export interface SVChoiceChipsProps<T extends string> {
  choices: readonly SVChoice<T>[];
  /**
   * With null, undefined or a value that isn't among the choices, no chip is marked.
   */
  selected: T | null | undefined;
  onSelect: (value: T) => void;
  /** What is chosen here, for accessibility services. */
  label?: string;
  /**
   * "scroll" is a row that scrolls sideways, "page" is such a row that reaches the screen's edges, and "fill" divides
   * the width among a few short chips.
   */
  layout?: "scroll" | "page" | "fill";
  style?: StyleProp<ViewStyle>;
}

export function SVChoiceChips<T extends string>({
  choices,
  selected,
  onSelect,
  label,
  layout = "scroll",
  style,
}: SVChoiceChipsProps<T>) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  // All chips are equally wide. If large text needs more width, they wrap to another line.
  const share = { minWidth: `${Math.floor(100 / choices.length) - 3}%` } as const;
  // For three chips, `share` is 33 - 3 = 30 %, and for four it is 25 - 3 = 22 %. The 3 % taken off
  // leave room for the gaps, without which the last chip would wrap; `flexGrow` then hands out
  // what remains.
  const chips = choices.map((choice) => {
    const isSelected = choice.value === selected;
    return (
      <SVPressable
        key={choice.value}
        role="radio"
        aria-checked={isSelected}
        disabled={choice.disabled}
        onPress={() => onSelect(choice.value)}
        style={[
          styles.chip,
          layout === "fill" && [styles.share, share],
          isSelected && styles.selected,
          choice.disabled && styles.disabled,
        ]}
      >
        {choice.icon ? (
          <SVIcon name={choice.icon} size={16} color={isSelected ? colors.primary : colors.textMuted} />
        ) : null}
        <SVText color={isSelected ? "text" : "textSecondary"} style={styles.label}>
          {choice.label}
        </SVText>
      </SVPressable>
    );
  });
  return (
    <View role="radiogroup" aria-label={label} style={style}>
      {layout === "fill" ? (
        <View style={styles.filled}>{chips}</View>
      ) : (
        <SVScrollRow toPageEdges={layout === "page"} contentStyle={styles.gap}>
          {chips}
        </SVScrollRow>
      )}
    </View>
  );
}

/**
 * The order in the chip's list of styles matters: for "fill", `share` and the percentage come
 * after `chip` and replace its wide padding and its minimum width, while `minHeight` still
 * applies.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    gap: { gap: space[2] },
    filled: { ...row, flexWrap: "wrap", gap: space[2] },
    chip: {
      ...row,
      gap: space[2],
      minHeight: size.touch,
      minWidth: size.touch,
      justifyContent: "center",
      paddingHorizontal: space[4],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.sm,
      backgroundColor: colors.surface,
    },
    share: { flexGrow: 1, paddingHorizontal: space[1] },
    selected: { borderColor: colors.primary, backgroundColor: colors.primarySoft },
    disabled: faded,
    label: { flexShrink: 1 },
  }),
);
