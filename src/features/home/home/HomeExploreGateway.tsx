import { View } from "react-native";
import { SVIcon, SVPressable, SVText, type SVTheme } from "../../../ui";
import { createStyles } from "./homeStyles";

/** The way to everything that has no place of its own on the home tab. */
export function HomeExploreGateway({ theme, onPress }: { theme: SVTheme; onPress: () => void }) {
  const styles = createStyles(theme);
  return (
    <SVPressable aria-label="كل الخدمات" onPress={onPress} style={styles.explore}>
      <View style={[styles.cardIcon, styles.exploreIcon]}>
        <SVIcon name="grid-outline" size={20} color={theme.colors.primary} />
      </View>
      <SVText isDarkMode={theme.mode === "dark"} style={styles.exploreTitle}>
        كل الخدمات
      </SVText>
      <SVIcon name="chevron-back" size={17} color={theme.colors.textMuted} />
    </SVPressable>
  );
}
