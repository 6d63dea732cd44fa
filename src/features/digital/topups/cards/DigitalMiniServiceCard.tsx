/*
 * Draws one service as a pressable card with artwork, title, subtitle and a footer of small marks.
 * Everything shown is derived from the service object, and a press hands that same object back, so
 * the grid needs no lookup by id.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, nameText, ON_FILL, row, SVIcon, SVPressable, SVText, useSVTheme } from "../../../../ui";
import { accentOf } from "../../artwork/accentAndIcon";
import { ServiceArtwork } from "../../artwork/ServiceArtwork";
import type { DigitalService } from "../service";

interface DigitalMiniServiceCardProps {
  service: DigitalService;
  onPress: (service: DigitalService) => void;
}

/** A game or chat app in the grid of two columns. */
export function DigitalMiniServiceCard({ service, onPress }: DigitalMiniServiceCardProps) {
  const { mode, record, products, subtitle } = service;
  // The replacement is for display and the spoken label only; the service passed to onPress keeps
  // its empty title.
  const title = service.title || "خدمة";
  // Zero is worded differently in the two places: the spoken label gives the number 0, while the
  // footer says in words that there are none.
  const count = products.length;
  const styles = useStyles();
  const { colors } = useSVTheme();
  // The suffix 1F is an alpha channel, 31 of 255 or about 12% opacity. It needs an accent in the
  // form #RRGGBB; a named or three-digit color would turn into an invalid one. The two round marks
  // in the footer are independent: a person if the player can be checked, a telephone if a phone
  // number is optional.
  return (
    <SVPressable aria-label={`${title} · ${count} فئة`} onPress={() => onPress(service)} style={styles.card}>
      <View style={[styles.glow, { backgroundColor: `${accentOf(record, colors.primary)}1F` }]} />
      <ServiceArtwork item={record} size={78} />
      <View style={styles.texts}>
        <SVText align="center" numberOfLines={2} style={styles.title}>
          {title}
        </SVText>
        {subtitle ? (
          <SVText type="label" color="textMuted" align="center" numberOfLines={1} style={styles.subtitle}>
            {subtitle}
          </SVText>
        ) : null}
      </View>
      <View style={styles.footer}>
        <View style={styles.count}>
          <SVIcon
            name={mode === "chat" ? "chatbubble-ellipses-outline" : "cube-outline"}
            size={13}
            color={colors.textSecondary}
          />
          <SVText type="meta" color="textSecondary">
            {count ? `${count} فئة` : "لا توجد فئات"}
          </SVText>
        </View>
        {service.supportsPlayerCheck ? (
          <View style={[styles.mark, { backgroundColor: colors.primarySoft }]}>
            <SVIcon name="person" size={12} color={colors.primary} />
          </View>
        ) : null}
        {service.optionalPhone ? (
          <View style={[styles.mark, { backgroundColor: colors.primary }]}>
            <SVIcon name="call" size={12} color={ON_FILL} />
          </View>
        ) : null}
      </View>
    </SVPressable>
  );
}

/**
 * Two cards of 48% leave 4% of the row between them, spread by the space-between of the grid's
 * columns. The glow is a circle, as its radius of 60 is half of 120; it starts 36 points outside
 * the top left corner and overflow: "hidden" cuts it off at the card's edge. Cards in a row are
 * stretched to the same height, and texts grows to fill the taller one, which keeps the footers
 * level.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    card: {
      width: "48%",
      minHeight: 190,
      alignItems: "center",
      gap: space[3],
      overflow: "hidden",
      padding: space[3],
      paddingTop: space[4],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.lg,
      backgroundColor: colors.surface,
    },
    glow: { position: "absolute", top: -36, left: -36, width: 120, height: 120, borderRadius: 60 },
    texts: { flexGrow: 1, alignSelf: "stretch", justifyContent: "center" },
    title: { fontWeight: "900" },
    subtitle: { writingDirection: nameText.writingDirection },
    footer: { ...row, justifyContent: "center", flexWrap: "wrap", gap: space[2] },
    count: {
      ...row,
      gap: space[1],
      paddingHorizontal: space[2],
      paddingVertical: space[1],
      borderRadius: radius.pill,
      backgroundColor: colors.surfaceInteractive,
    },
    mark: { width: 24, height: 24, alignItems: "center", justifyContent: "center", borderRadius: 12 },
  }),
);
