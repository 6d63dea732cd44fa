import { StyleSheet, View } from "react-native";
import { faded, row, SVPressable, SVText, themedStyles } from "../../../../ui";

interface SVRadioOption<Id extends string> {
  id: Id;
  label: string;
}

interface SVRadioRowProps<Id extends string> {
  isDarkMode: boolean;
  title: string;
  options: readonly SVRadioOption<Id>[];
  selected: Id;
  onSelect: (id: Id) => void;
  disabled?: boolean;
  /** A dot of this colour stands before the option's label. */
  colorOf?: (id: Id) => string;
}

/** One choice out of a few, all in sight: they take as many lines as they need. */
export function SVRadioRow<Id extends string>({
  isDarkMode,
  title,
  options,
  selected,
  onSelect,
  disabled = false,
  colorOf,
}: SVRadioRowProps<Id>) {
  const styles = stylesOf(isDarkMode);
  return (
    <View role="radiogroup" aria-label={title} style={styles.group}>
      <SVText isDarkMode={isDarkMode} style={styles.title}>
        {title}
      </SVText>
      <View style={styles.options}>
        {options.map(({ id, label }) => {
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
                isDarkMode={isDarkMode}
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

const DOT_LINE = "#64748B";

const stylesOf = themedStyles(({ colors, radius, size, space }) =>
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
      // As wide as with the thicker border of the selected one.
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
