/*
 * Draws the home announcement from one banner object: a text card, the media below it, or both
 * joined without a gap. The card appears for a text or a link, and its presence also tells
 * HomeBannerMedia to draw itself as attached. The card's link calls onPress, while links of single
 * slides are handled within the media.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, row, SVIcon, SVPressable, SVText, useSVTheme } from "../../../ui";
import { BANNER_RADIUS } from "./bannerStyles";
import type { HomeBanner } from "./homeBanner";
import { HomeBannerMedia } from "./HomeBannerMedia";

interface HomeAnnouncementProps {
  banner: HomeBanner;
  /** Opens the banner's own link. */
  onPress: () => void;
}

/** The server's announcement: a card with text, pictures and videos, or both as one block. */
export function HomeAnnouncement({ banner, onPress }: HomeAnnouncementProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  const { visible, text, link, media, mediaVersion } = banner;
  // Comes after the hooks, because React needs the same hooks in each render, even when the banner
  // becomes hidden.
  if (!visible) return null;
  // A link without text still gets a card, as its button sits in the card's head. With neither,
  // the media stands alone and is told that nothing is above it.
  const hasCard = Boolean(text || link);
  return (
    <View role="region" aria-label="الإعلانات">
      {hasCard ? (
        <View style={[styles.card, media.length > 0 && styles.joined]}>
          <View style={styles.texts}>
            <View style={styles.head}>
              <SVText type="label" color="primary">
                إعلان
              </SVText>
              {link ? (
                <SVPressable aria-label="عرض الإعلان" hitSlop={10} onPress={onPress} style={styles.open}>
                  <SVText type="label" color="primary">
                    عرض
                  </SVText>
                  <SVIcon name="chevron-back" size={13} color={colors.primary} />
                </SVPressable>
              ) : null}
            </View>
            {text ? <SVText numberOfLines={3}>{text}</SVText> : null}
          </View>
          <View style={styles.sign}>
            <SVIcon name="megaphone-outline" size={20} color={colors.primary} />
          </View>
        </View>
      ) : null}
      <HomeBannerMedia media={media} version={mediaVersion} attachedToTop={hasCard} />
    </View>
  );
}

/**
 * joined has to follow card in the style list, since it overrides the card's border and radius at
 * the bottom. It is applied just when there is media, so a card on its own keeps four round
 * corners.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    card: {
      ...row,
      alignItems: "stretch",
      overflow: "hidden",
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: BANNER_RADIUS,
      backgroundColor: colors.surface,
    },
    joined: { borderBottomWidth: 0, borderBottomLeftRadius: 0, borderBottomRightRadius: 0 },
    texts: { flex: 1, gap: space[1], padding: space[3] },
    head: { ...row, justifyContent: "space-between", minHeight: 24 },
    open: {
      ...row,
      gap: 2,
      minHeight: 24,
      paddingHorizontal: space[2],
      borderRadius: radius.pill,
      backgroundColor: colors.primarySoft,
    },
    sign: { width: 48, alignItems: "center", justifyContent: "center", backgroundColor: colors.primarySoft },
  }),
);
