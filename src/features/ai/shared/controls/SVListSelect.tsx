/*
 * Renders a trigger that shows the chosen item's title and, while open, a scrolling list of radio
 * rows under it. Both the value and the open state belong to the parent: a press on the trigger or
 * a row calls back, and the next render shows the outcome. Items can have any shape, because
 * getValue and getTitle do the reading. SVCompactSelect wraps it with its own open state and
 * default readers.
 */
import { ScrollView, StyleSheet, View } from "react-native";
import { faded, makeStyles, row, SVIcon, SVPressable, SVText, useSVTheme } from "../../../../ui";

export interface SVListSelectProps<Item, Value> {
  label?: string;
  /**
   * May match no item, in which case the placeholder is shown and no row is checked.
   */
  value: Value;
  items: readonly Item[];
  onChange: (value: Value) => void;
  /**
   * Its string form is also the row's React key, so two items must not give the same string.
   */
  getValue: (item: Item) => Value;
  getTitle: (item: Item) => string;
  disabled?: boolean;
  isOpen: boolean;
  onToggle: () => void;
  placeholder: string;
  /** The label of the open list. */
  maxHeight: number;
}

/** A choice from a list that opens below it. Values are compared by identity. */
export function SVListSelect<Item, Value>({
  label = "",
  value,
  items,
  onChange,
  getValue,
  getTitle,
  disabled = false,
  isOpen,
  onToggle,
  placeholder,
  maxHeight,
}: SVListSelectProps<Item, Value>) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  // Strict equality: "4" doesn't find an item with the value 4, and an object must be the very
  // same one.
  const chosen = items.find((item) => getValue(item) === value);
  // Compared with undefined, so that a falsy item such as 0 still gets its title.
  const title = chosen === undefined ? "" : getTitle(chosen);
  // Disabling hides the list without telling the parent. If isOpen is still true when the select
  // is enabled again, the list reappears.
  const isListShown = isOpen && !disabled;

  // Rows exist only while the list is open, so the toggle here closes it. Pressing the row that is
  // already chosen reports its value again.
  function choose(item: Item): void {
    onToggle();
    onChange(getValue(item));
  }

  return (
    <View style={styles.select}>
      {label ? (
        <SVText type="label" color="textSecondary">
          {label}
        </SVText>
      ) : null}
      <SVPressable
        aria-label={[label, title].filter(Boolean).join(" ")}
        aria-expanded={isListShown}
        disabled={disabled}
        onPress={onToggle}
        style={[styles.trigger, isListShown && styles.open, disabled && faded]}
      >
        <SVText color={title ? "text" : "textMuted"} style={styles.title}>
          {title || placeholder}
        </SVText>
        <SVIcon name={isListShown ? "chevron-up" : "chevron-down"} size={18} color={colors.textMuted} />
      </SVPressable>
      {isListShown ? (
        <ScrollView
          nestedScrollEnabled
          keyboardShouldPersistTaps="handled"
          style={[styles.list, { maxHeight }]}
        >
          {items.map((item, index) => {
            // Compares items and not values, so the check mark sits on the item that gave the
            // trigger its title.
            const isChosen = item === chosen;
            return (
              <SVPressable
                key={String(getValue(item))}
                role="radio"
                aria-checked={isChosen}
                onPress={() => choose(item)}
                style={[styles.item, index > 0 && styles.divider]}
              >
                <SVText color={isChosen ? "primary" : "text"} style={styles.title}>
                  {getTitle(item)}
                </SVText>
                {isChosen ? <SVIcon name="checkmark" size={18} color={colors.primary} /> : null}
              </SVPressable>
            );
          })}
        </ScrollView>
      ) : null}
    </View>
  );
}

/**
 * The title style serves the trigger and the rows: flex 1 takes the free width and pushes the icon
 * to the end.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    select: { gap: space[2] },
    trigger: {
      ...row,
      gap: space[2],
      minHeight: size.touch,
      paddingHorizontal: space[3],
      paddingVertical: space[2],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.sm,
      backgroundColor: colors.surfaceInteractive,
    },
    open: { borderColor: colors.primary },
    title: { flex: 1, fontWeight: "700" },
    list: {
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.sm,
      backgroundColor: colors.surface,
    },
    item: {
      ...row,
      gap: space[2],
      minHeight: size.touch,
      paddingHorizontal: space[3],
      paddingVertical: space[2],
    },
    divider: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: colors.line },
  }),
);
