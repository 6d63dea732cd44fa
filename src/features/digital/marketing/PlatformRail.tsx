/*
 * Draws the platforms as a sideways row of tiles of which one is selected. The selection belongs
 * to the caller: a press reports the tile's id, and the mark moves once that id comes back as
 * selectedId. Each platform's icon and accent colour are looked up while drawing.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, SVIcon, SVPressable, SVScrollRow, SVText } from "../../../ui";
import type { SmmCategory } from "./catalog";
import { formatSmmNumber } from "./formats";
import { getSmmPlatformMeta } from "./platforms";

interface PlatformRailProps {
  platforms: readonly SmmCategory[];
  /**
   * If it matches no platform, no tile is marked.
   */
  selectedId: string;
  /**
   * Also called for the tile that is already selected.
   */
  onSelect: (id: string) => void;
}

export function PlatformRail({ platforms, selectedId, onSelect }: PlatformRailProps) {
  const styles = useStyles();
  // The radio roles and aria-checked tell a screen reader which tile is chosen, which colours
  // alone would not.
  return (
    <View role="radiogroup" aria-label="المنصات">
      <SVScrollRow toPageEdges contentStyle={styles.rail}>
        {platforms.map((platform) => {
          const isSelected = platform.id === selectedId;
          const { icon, accent } = getSmmPlatformMeta(platform);
          // The frame has its border in both states and only the colour changes, so a selected
          // tile does not shift its content.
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
              <SVText type="label" color={isSelected ? "primary" : "text"} align="center" numberOfLines={1}>
                {platform.name}
              </SVText>
              <SVText type="meta" color="textMuted" align="center" numberOfLines={1}>
                {`${formatSmmNumber(platform.services.length)} خدمة`}
              </SVText>
            </SVPressable>
          );
        })}
      </SVScrollRow>
    </View>
  );
}

/**
 * With a fixed width a long name is cut off instead of widening its tile.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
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
