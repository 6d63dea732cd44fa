/*
 * Draws one offer as a pressable radio button with an icon, a name and optional details and price.
 * It holds no state: the parent says whether it is selected and changes that in onSelect.
 * Selection shows in the icon, border and background, and in aria-checked for screen readers.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, row, SVIcon, SVPressable, SVText, useSVTheme } from "../../../ui";

interface OfferCardProps {
  name: string;
  details: string;
  /**
   * Left out by the fixed amounts, which put their price in the details.
   */
  price?: string;
  /**
   * The parent must set this on one card at most, since the cards don't know of each other.
   */
  isSelected: boolean;
  disabled: boolean;
  onSelect: () => void;
}

/** One of several offers of which exactly one is bought. */
export function OfferCard({ name, details, price, isSelected, disabled, onSelect }: OfferCardProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  return (
    <SVPressable
      role="radio"
      aria-checked={isSelected}
      disabled={disabled}
      onPress={onSelect}
      style={[styles.card, isSelected && styles.selected]}
    >
      <SVIcon
        name={isSelected ? "checkmark-circle" : "ellipse-outline"}
        size={22}
        color={isSelected ? colors.primary : colors.textMuted}
      />
      <View style={styles.texts}>
        <SVText numberOfLines={2} style={styles.name}>
          {name}
        </SVText>
        {details ? (
          <SVText type="label" color="textMuted" numberOfLines={1}>
            {details}
          </SVText>
        ) : null}
      </View>
      {price ? <SVText style={styles.name}>{price}</SVText> : null}
    </SVPressable>
  );
}

/**
 * Built from the theme, so that the colours follow it.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    card: {
      ...row,
      gap: space[3],
      minHeight: 56,
      paddingHorizontal: space[3],
      paddingVertical: space[2],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceSubtle,
    },
    selected: { borderColor: colors.primary, backgroundColor: colors.primarySoft },
    texts: { flex: 1 },
    name: { fontWeight: "800" },
  }),
);
