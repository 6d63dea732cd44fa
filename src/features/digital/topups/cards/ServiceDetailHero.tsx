/*
 * Draws the summary of a service, with the artwork beside the title, subtitle and pills. It only
 * displays what the service object holds, with no state and nothing to press.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, nameText, row, SVReadTogether, SVText, useSVTheme } from "../../../../ui";
import { ServiceArtwork } from "../../artwork/ServiceArtwork";
import { StatusPill } from "../../StatusPill";
import type { DigitalService } from "../service";

/** The game or app, at the top of the order sheet. */
export function ServiceDetailHero({ service }: { service: DigitalService }) {
  const { record, title, subtitle, products, supportsPlayerCheck } = service;
  const styles = useStyles();
  const { colors } = useSVTheme();
  // The title falls back to a general name when it is empty. With no products, the first pill
  // shows a text without a number instead of a zero; the second appears only if the service
  // supports the player check.
  return (
    <SVReadTogether style={styles.hero}>
      <ServiceArtwork item={record} size={62} radius={19} />
      <View style={styles.texts}>
        <SVText type="section" numberOfLines={1}>
          {title || "خدمة رقمية"}
        </SVText>
        {subtitle ? (
          <SVText type="label" color="textMuted" numberOfLines={1} style={styles.subtitle}>
            {subtitle}
          </SVText>
        ) : null}
        <View role="none" style={styles.pills}>
          <StatusPill
            icon="cube-outline"
            label={products.length ? `${products.length} فئة` : "فئات متاحة"}
            color={colors.primary}
          />
          {supportsPlayerCheck ? (
            <StatusPill icon="shield-checkmark-outline" label="تحقق اللاعب" color={colors.success} />
          ) : null}
        </View>
      </View>
    </SVReadTogether>
  );
}

/**
 * flex: 1 limits the texts to the width beside the artwork, so a long title is shortened to its
 * single line, while the pills may wrap.
 */
const useStyles = makeStyles(({ colors, space }) =>
  StyleSheet.create({
    hero: {
      ...row,
      gap: space[3],
      minHeight: 88,
      paddingBottom: space[3],
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: colors.line,
    },
    texts: { flex: 1 },
    subtitle: { writingDirection: nameText.writingDirection },
    pills: { ...row, flexWrap: "wrap", gap: space[2], marginTop: space[2] },
  }),
);
