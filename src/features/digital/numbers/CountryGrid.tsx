/*
 * Lists countries under group titles as one set of radio buttons, two cards to a row. The grid
 * holds no choice of its own: a press reports the country, and the parent answers with a new
 * `selectedId` and `quoting`. While a price loads, the whole grid ignores presses, but only the
 * selected card shows that it is busy.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, row, SVIcon, SVPressable, SVSpinner, SVText, useSVTheme } from "../../../ui";
import { Flag } from "./Flag";
import type { CountryGroup, VirtualNumberCountry } from "./services";

interface CountryGridProps {
  groups: readonly CountryGroup[];
  /**
   * Undefined until a country is chosen, and then no card is checked.
   */
  selectedId: string | undefined;
  /** The new price. It scrolls the list, so a second press could hit another country. */
  mustHaveSeen: string | undefined;
  /** The price of the selected country is loading. */
  quoting: boolean;
  /**
   * Gets the whole country and not just its id. It isn't called while `quoting` is true, as the
   * cards are disabled then.
   */
  onChoose: (country: VirtualNumberCountry) => void;
}

/**
 * `choice` is every prop except `groups` and goes to each card unchanged. A prop added to
 * CountryGridProps therefore reaches the cards without further wiring.
 */
export function CountryGrid({ groups, ...choice }: CountryGridProps) {
  const styles = useStyles();
  // This covers a list without groups. A group whose `items` are empty would still show its title,
  // so such groups have to be left out before they get here.
  if (!groups.length) {
    return (
      <SVText color="textMuted" align="center" style={styles.empty}>
        لا توجد نتائج
      </SVText>
    );
  }
  return (
    <View role="radiogroup" aria-label="الدولة" style={styles.groups}>
      {groups.map(({ key, title, items }) => (
        <View key={key} style={styles.group}>
          <SVText type="label" color="textMuted">
            {title}
          </SVText>
          <View style={styles.grid}>
            {items.map((country) => (
              <CountryCard key={country.id} country={country} {...choice} />
            ))}
          </View>
        </View>
      ))}
    </View>
  );
}

interface CountryCardProps extends Omit<CountryGridProps, "groups"> {
  country: VirtualNumberCountry;
}

function CountryCard({ country, selectedId, mustHaveSeen, quoting, onChoose }: CountryCardProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  const isSelected = country.id === selectedId;
  // `quoting` is about the grid as a whole, so it is combined with the selection to find the one
  // card that gets the text and the spinner. The parent must select the country before its price
  // arrives, or no card would show the wait.
  const isPriced = isSelected && quoting;
  return (
    <SVPressable
      role="radio"
      aria-busy={isPriced}
      aria-checked={isSelected}
      mustHaveSeen={mustHaveSeen}
      disabled={quoting}
      onPress={() => onChoose(country)}
      style={[styles.card, isSelected && styles.selected]}
    >
      <Flag flag={country.flag} />
      <View style={styles.texts}>
        <SVText numberOfLines={2} style={styles.name}>
          {country.name}
        </SVText>
        {isPriced ? (
          <SVText type="meta" color="textMuted" numberOfLines={1}>
            جاري التسعير
          </SVText>
        ) : null}
      </View>
      {isPriced ? (
        <SVSpinner size="small" color={colors.primary} />
      ) : (
        <SVIcon
          name={isSelected ? "checkmark-circle" : "chevron-back"}
          size={17}
          color={isSelected ? colors.primary : colors.textMuted}
        />
      )}
    </SVPressable>
  );
}

/**
 * Two cards take 97.4% of the width and `space-between` turns the other 2.6% into the gap: on a
 * grid 360 wide, cards of about 175 with 9 between them. A third card doesn't fit and wraps. An
 * odd last card stays at the start of its row.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    empty: { paddingVertical: space[5] },
    groups: { gap: space[3] },
    group: { gap: space[2] },
    grid: {
      ...row,
      alignItems: "stretch",
      flexWrap: "wrap",
      justifyContent: "space-between",
      rowGap: space[2],
    },
    card: {
      ...row,
      width: "48.7%",
      minHeight: 54,
      gap: space[2],
      padding: space[2],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
      // All cards ignore presses when the price appears; if they also faded, the screen would flicker.
      opacity: 1,
    },
    selected: { borderColor: colors.primary, backgroundColor: colors.primarySoft },
    texts: { flex: 1, minWidth: 0 },
    name: { fontWeight: "800" },
  }),
);
