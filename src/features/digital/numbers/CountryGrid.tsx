import { StyleSheet, View } from "react-native";
import { getSVTheme, row, SVIcon, SVPressable, SVSpinner, SVText, themedStyles } from "../../../ui";
import { Flag } from "./Flag";
import type { CountryGroup, VirtualNumberCountry } from "./services";

interface CountryGridProps {
  isDarkMode: boolean;
  groups: readonly CountryGroup[];
  selectedId: string | undefined;
  /** The new price. It scrolls the list, so a second press could hit another country. */
  answers: string | undefined;
  /** The price of the selected country is loading. */
  quoting: boolean;
  onChoose: (country: VirtualNumberCountry) => void;
}

export function CountryGrid({ isDarkMode, groups, ...choice }: CountryGridProps) {
  const styles = stylesOf(isDarkMode);
  if (!groups.length) {
    return (
      <SVText isDarkMode={isDarkMode} color="textMuted" align="center" style={styles.empty}>
        لا توجد نتائج
      </SVText>
    );
  }
  return (
    <View role="radiogroup" aria-label="الدولة" style={styles.groups}>
      {groups.map(({ key, title, items }) => (
        <View key={key} style={styles.group}>
          <SVText isDarkMode={isDarkMode} type="label" color="textMuted">
            {title}
          </SVText>
          <View style={styles.grid}>
            {items.map((country) => (
              <CountryCard key={country.id} isDarkMode={isDarkMode} country={country} {...choice} />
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

function CountryCard({ isDarkMode, country, selectedId, answers, quoting, onChoose }: CountryCardProps) {
  const styles = stylesOf(isDarkMode);
  const { colors } = getSVTheme(isDarkMode);
  const isSelected = country.id === selectedId;
  const isPriced = isSelected && quoting;
  return (
    <SVPressable
      role="radio"
      aria-busy={isPriced}
      aria-checked={isSelected}
      answers={answers}
      disabled={quoting}
      onPress={() => onChoose(country)}
      style={[styles.card, isSelected && styles.selected]}
    >
      <Flag isDarkMode={isDarkMode} flag={country.flag} />
      <View style={styles.texts}>
        <SVText isDarkMode={isDarkMode} numberOfLines={2} style={styles.name}>
          {country.name}
        </SVText>
        {isPriced ? (
          <SVText isDarkMode={isDarkMode} type="meta" color="textMuted" numberOfLines={1}>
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

const stylesOf = themedStyles(({ colors, radius, space }) =>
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
