/*
 * Draws two cards side by side, one for top-ups and bundles and one for AI music. Both are built
 * alike from an icon, a title and a foot line with a chevron, and each press goes straight to its
 * callback.
 */
import { View } from "react-native";
import { ON_FILL, SVIcon, SVPressable, SVText, useDarkMode, useSVTheme } from "../../../ui";
import { createStyles } from "./homeStyles";

interface HomePrimaryTaskProps {
  /** For the telecom card. */
  onPress: () => void;
  /**
   * For the music card.
   */
  onMusic: () => void;
}

/** The two features that the home tab puts first. */
export function HomePrimaryTask({ onPress, onMusic }: HomePrimaryTaskProps) {
  const styles = createStyles(useDarkMode());
  // Used by the music card only. The telecom card takes ON_FILL and fixed white styles in both
  // modes, as its content sits on a coloured fill and not on a theme surface.
  const { primary, textMuted } = useSVTheme().colors;
  // Serves as both the card's title and its accessible name, which keeps the two the same.
  const music = "أغاني بالذكاء الاصطناعي";
  // The aria-label on each card names it by its title alone, so the words in the foot line are not
  // part of that name. Titles may wrap to two lines before they are cut.
  return (
    <View style={styles.cards}>
      <SVPressable aria-label="الشحن والباقات" onPress={onPress} style={[styles.card, styles.telecomCard]}>
        <View style={[styles.cardIcon, styles.onTelecomCard]}>
          <SVIcon name="phone-portrait-outline" size={21} color={ON_FILL} />
        </View>
        <SVText numberOfLines={2} style={[styles.cardTitle, styles.white]}>
          الشحن والباقات
        </SVText>
        <View style={styles.cardFoot}>
          <SVText type="label" style={styles.fadedWhite}>
            رصيد • باقات
          </SVText>
          <SVIcon name="chevron-back" size={16} color={ON_FILL} />
        </View>
      </SVPressable>
      <SVPressable aria-label={music} onPress={onMusic} style={[styles.card, styles.musicCard]}>
        <View style={styles.cardIcon}>
          <SVIcon name="musical-notes-outline" size={21} color={primary} />
        </View>
        <SVText numberOfLines={2} style={styles.cardTitle}>
          {music}
        </SVText>
        <View style={styles.cardFoot}>
          <SVText type="label" color="textMuted">
            إنشاء • كوفر
          </SVText>
          <SVIcon name="chevron-back" size={16} color={textMuted} />
        </View>
      </SVPressable>
    </View>
  );
}
