/*
 * Shows the service tiers as a group of radio buttons. The parent owns the choice: a press only
 * reports the tier through `onChange`, and the mark moves when a new `value` comes back. What the
 * server says about a tier decides whether it can be pressed, but doesn't change the choice.
 */
import { StyleSheet, View } from "react-native";
import { faded, makeStyles, row, SVPressable, SVText } from "../../../../ui";

export type MusicQualityTier = "economy" | "professional";
/** The server's entry for each tier. A tier without an entry is available. */
export type MusicQualityCapabilities = Partial<Record<MusicQualityTier, { enabled?: unknown }>>;

interface MusicQualityChoiceProps {
  /**
   * Without a value, the economy tier is shown as chosen, although `onChange` hasn't been called
   * for it.
   */
  value?: MusicQualityTier;
  onChange: (tier: MusicQualityTier) => void;
  capabilities?: MusicQualityCapabilities;
  disabled?: boolean;
}

/**
 * Shown in this order. `as const` keeps each `tier` a literal, which the lookup in `capabilities`
 * and the call of `onChange` need.
 */
const TIERS = [
  { tier: "economy", title: "اقتصادي" },
  { tier: "professional", title: "محترف" },
] as const;

/** The choice of the quality tier. If the chosen tier becomes unavailable, it stays chosen. */
export function MusicQualityChoice({
  value = "economy",
  onChange,
  capabilities = {},
  disabled = false,
}: MusicQualityChoiceProps) {
  const styles = useStyles();
  return (
    <View role="radiogroup" aria-label="مستوى الخدمة" style={styles.choice}>
      {TIERS.map(({ tier, title }) => {
        // Only an exact `false` closes a tier. A missing entry, or one whose `enabled` is
        // undefined or null, leaves it open.
        const isClosed = capabilities[tier]?.enabled === false;
        // Doesn't depend on `isClosed`, so a tier can be marked as chosen and unavailable at once.
        const isChosen = tier === value;
        return (
          <SVPressable
            key={tier}
            role="radio"
            aria-checked={isChosen}
            disabled={disabled || isClosed}
            onPress={() => onChange(tier)}
            style={[styles.tier, isChosen && styles.chosen, (disabled || isClosed) && faded]}
          >
            <SVText align="center" style={styles.title}>
              {title}
            </SVText>
            {isClosed ? (
              <SVText type="label" color="textMuted" align="center">
                غير متاح حاليًا
              </SVText>
            ) : null}
          </SVPressable>
        );
      })}
    </View>
  );
}

/**
 * The chosen tier changes only its colors. Its border keeps the width of 1, so the layout doesn't
 * move when the choice does.
 */
const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    choice: { ...row, alignItems: "stretch", gap: space[2] },
    tier: {
      flex: 1,
      justifyContent: "center",
      minHeight: size.touch,
      padding: space[2],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.sm,
      backgroundColor: colors.surface,
    },
    chosen: { borderColor: colors.primary, backgroundColor: colors.surfaceInteractive },
    title: { fontWeight: "700" },
  }),
);
