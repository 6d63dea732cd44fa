import { View } from "react-native";
import { SVIcon, SVPressable, SVText, useDarkMode, useSVTheme } from "../../../ui";
import { createStyles } from "./homeStyles";

/** Opens the list of all services, for those that have no place of their own on the home tab. */
export function HomeExploreGateway({ onPress }: { onPress: () => void }) {
  const styles = createStyles(useDarkMode());
  const { colors } = useSVTheme();
  return (
    <SVPressable aria-label="كل الخدمات" onPress={onPress} style={styles.explore}>
      <View style={[styles.cardIcon, styles.exploreIcon]}>
        <SVIcon name="grid-outline" size={20} color={colors.primary} />
      </View>
      <SVText style={styles.exploreTitle}>كل الخدمات</SVText>
      <SVIcon name="chevron-back" size={17} color={colors.textMuted} />
    </SVPressable>
  );
}
