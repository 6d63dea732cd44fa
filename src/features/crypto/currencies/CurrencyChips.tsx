/*
 * Shows the currencies as a horizontal row of radio chips and reports the pressed one. The parent
 * holds the selection and passes it back in, so a press changes nothing here by itself.
 */
import { FlatList, StyleSheet, View } from "react-native";
import { faded, makeStyles, row, SVPressable, SVText } from "../../../ui";
import { CryptoBrandIcon } from "./CryptoBrandIcon";

interface CurrencyChipsProps {
  currencies: readonly string[];
  /**
   * An empty string selects no chip.
   */
  selected: string;
  onSelect: (currency: string) => void;
  disabled: boolean;
}

/** Draws only the visible chips, as there may be a hundred. Starts at the right, like `SVScrollRow`. */
export function CurrencyChips({ currencies, selected, onSelect, disabled }: CurrencyChipsProps) {
  const styles = useStyles();
  // `data` alone doesn't tell the list that the selection or the disabled state has changed, so
  // `extraData` carries both to the cells.
  return (
    <FlatList
      horizontal
      data={currencies}
      extraData={[selected, disabled]}
      keyExtractor={(currency) => currency}
      renderItem={({ item: currency }) => (
        <View style={styles.turned}>
          <SVPressable
            role="radio"
            aria-checked={currency === selected}
            aria-label={currency}
            disabled={disabled}
            onPress={() => onSelect(currency)}
            style={[styles.chip, currency === selected && styles.selected, disabled && styles.disabled]}
          >
            <CryptoBrandIcon code={currency} size={25} />
            <SVText ltr style={styles.code}>
              {currency}
            </SVText>
          </SVPressable>
        </View>
      )}
      initialNumToRender={7}
      maxToRenderPerBatch={8}
      updateCellsBatchingPeriod={24}
      windowSize={5}
      keyboardShouldPersistTaps="handled"
      showsHorizontalScrollIndicator={false}
      style={[styles.list, styles.turned]}
      contentContainerStyle={styles.content}
    />
  );
}

/**
 * `turned` is applied to the list and again to each chip. The first turn moves the start to the
 * right, and the second sets the chip upright; with only one of them the texts would be upside
 * down. The negative margin lets chips scroll to the screen's edge, while the padding keeps the
 * first one aligned with the page.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    turned: { transform: [{ scale: -1 }] },
    list: { flexGrow: 0, marginHorizontal: -space.page },
    content: { gap: space[2], paddingHorizontal: space.page },
    chip: {
      ...row,
      gap: space[2],
      minHeight: size.touch,
      paddingHorizontal: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    selected: { borderColor: colors.primary, backgroundColor: colors.primarySoft },
    disabled: faded,
    code: { fontWeight: "800" },
  }),
);
