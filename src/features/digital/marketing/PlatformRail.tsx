import { StyleSheet, View } from "react-native";
import { SVIcon, SVPressable, SVScrollRow, SVText, themedStyles } from "../../../ui";
import type { SmmCategory } from "./catalog";
import { formatSmmNumber } from "./formats";
import { getSmmPlatformMeta } from "./platforms";

interface PlatformRailProps {
  isDarkMode: boolean;
  platforms: readonly SmmCategory[];
  selectedId: string;
  onSelect: (id: string) => void;
}

export function PlatformRail({ isDarkMode, platforms, selectedId, onSelect }: PlatformRailProps) {
  const styles = stylesOf(isDarkMode);
  return (
    <View role="radiogroup" aria-label="المنصات">
      <SVScrollRow toPageEdges contentStyle={styles.rail}>
        {platforms.map((platform) => {
          const isSelected = platform.id === selectedId;
          const { icon, accent } = getSmmPlatformMeta(platform);
          return (
            <SVPressable
              key={platform.id}
              role="radio"
              aria-checked={isSelected}
              onPress={() => onSelect(platform.id)}
              style={[styles.tile, isSelected && styles.selected]}
            >
              <View style={[styles.frame, isSelected && { borderColor: accent }]}>
                <SVIcon name={icon} size={22} color={accent} />
              </View>
              <SVText
                isDarkMode={isDarkMode}
                type="label"
                color={isSelected ? "primary" : "text"}
                align="center"
                numberOfLines={1}
              >
                {platform.name}
              </SVText>
              <SVText isDarkMode={isDarkMode} type="meta" color="textMuted" align="center" numberOfLines={1}>
                {`${formatSmmNumber(platform.services.length)} خدمة`}
              </SVText>
            </SVPressable>
          );
        })}
      </SVScrollRow>
    </View>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    rail: { gap: space[2] },
    tile: {
      width: 86,
      alignItems: "center",
      gap: space[1],
      paddingHorizontal: space[1],
      paddingVertical: space[2],
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    selected: { backgroundColor: colors.primarySoft },
    frame: {
      width: 44,
      height: 44,
      alignItems: "center",
      justifyContent: "center",
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.sm,
      backgroundColor: colors.surfaceRaised,
    },
  }),
);
