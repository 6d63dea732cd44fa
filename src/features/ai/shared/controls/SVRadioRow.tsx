/*
 * Shows a titled group of radio buttons side by side, with an optional coloured dot in front of a
 * label. It keeps no state: a press reports the option's id, and the mark moves once the parent
 * passes that id back as the selected one. The type parameter ties the options, the selection and
 * the callbacks to the same set of ids.
 */
import { StyleSheet, View } from "react-native";
import { faded, makeStyles, row, SVPressable, SVText } from "../../../../ui";

interface SVRadioOption<Id extends string> {
  /**
   * Also the React key, so it must be unique within the options.
   */
  id: Id;
  label: string;
}

interface SVRadioRowProps<Id extends string> {
  title: string;
  options: readonly SVRadioOption<Id>[];
  /**
   * If it equals no option's id, nothing is checked.
   */
  selected: Id;
  onSelect: (id: Id) => void;
  disabled?: boolean;
  /** The colour of a dot before the label. */
  colorOf?: (id: Id) => string;
}

/** A choice among a few visible options, which wrap into further lines. */
export function SVRadioRow<Id extends string>({
  title,
  options,
  selected,
  onSelect,
  disabled = false,
  colorOf,
}: SVRadioRowProps<Id>) {
  const styles = useStyles();
  return (
    <View role="radiogroup" aria-label={title} style={styles.group}>
      <SVText style={styles.title}>{title}</SVText>
      <View style={styles.options}>
        {options.map(({ id, label }) => {
          // Affects the look and aria-checked but not the press, so pressing the selected option
          // calls onSelect again.
          const isSelected = id === selected;
          return (
            <SVPressable
              key={id}
              role="radio"
              aria-label={`${title} ${label}`}
              aria-checked={isSelected}
              disabled={disabled}
              onPress={() => onSelect(id)}
              style={[styles.option, isSelected && styles.selected, disabled && faded]}
            >
              {colorOf ? <View style={[styles.dot, { backgroundColor: colorOf(id) }]} /> : null}
              <SVText
                color={isSelected ? "text" : "textSecondary"}
                style={isSelected && styles.selectedLabel}
              >
                {label}
              </SVText>
            </SVPressable>
          );
        })}
      </View>
    </View>
  );
}

/**
 * A fixed outline that doesn't follow the theme. It gives a dot an edge even when its colour is
 * close to the option's background.
 */
const DOT_LINE = "#64748B";

/**
 * Margin and border add up to 2 on each side in both states: 1 + 1 normally, 0 + 2 when selected.
 * Change them together, or the neighbours shift when the selection moves.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    group: { gap: space[2] },
    title: { fontWeight: "800" },
    options: { ...row, flexWrap: "wrap", gap: space[2] },
    option: {
      ...row,
      justifyContent: "center",
      gap: space[2],
      minWidth: size.touch,
      minHeight: size.touch,
      // Keeps the width of the selected option, which has a thicker border.
      margin: 1,
      paddingHorizontal: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.sm,
      backgroundColor: colors.surface,
    },
    selected: {
      margin: 0,
      borderWidth: 2,
      borderColor: colors.primary,
      backgroundColor: colors.primarySoft,
    },
    selectedLabel: { fontWeight: "900" },
    dot: { width: 20, height: 20, borderWidth: 1, borderColor: DOT_LINE, borderRadius: radius.pill },
  }),
);
