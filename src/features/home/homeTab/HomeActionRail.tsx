/*
 * Draws a row of four shortcuts from one table of label, icon and handler. The component holds no
 * state and does no navigation; a press runs the callback the parent passed for that cell.
 */
import { View } from "react-native";
import { SVIcon, type SVIconName, SVPressable, SVText, useDarkMode, useSVTheme } from "../../../ui";
import { createStyles } from "./homeStyles";

interface HomeActionRailProps {
  onSocial: () => void;
  onGames: () => void;
  onCrypto: () => void;
  onActivity: () => void;
}

export function HomeActionRail({ onSocial, onGames, onCrypto, onActivity }: HomeActionRailProps) {
  const styles = createStyles(useDarkMode());
  const { colors } = useSVTheme();
  // The label is the visible text, the accessible name and the React key at once, so two cells
  // must not share one.
  const cells: readonly [label: string, icon: SVIconName, onPress: () => void][] = [
    ["السوشيال ميديا", "share-social-outline", onSocial],
    ["شحن الألعاب", "game-controller-outline", onGames],
    ["كريبتو", "wallet-outline", onCrypto],
    ["السجل", "receipt-outline", onActivity],
  ];
  // Cells before the last get the divider: with four cells, indexes 0 to 2 have it and index 3
  // doesn't.
  return (
    <View style={styles.rail}>
      {cells.map(([label, icon, onPress], index) => (
        <SVPressable
          key={label}
          aria-label={label}
          onPress={onPress}
          style={[styles.railCell, index < cells.length - 1 && styles.railDivider]}
        >
          <SVIcon name={icon} size={22} color={colors.primary} />
          <SVText type="label" color="textSecondary" align="center">
            {label}
          </SVText>
        </SVPressable>
      ))}
    </View>
  );
}
