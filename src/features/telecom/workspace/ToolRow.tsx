/*
 * Draws the strip that holds the package search box and the switch for northern execution. It
 * keeps no state of its own: the query, the position of the switch and the handlers come in as
 * props, and typing or pressing only calls back to the parent. Either part can be absent, and
 * without both nothing is drawn.
 */
import { StyleSheet, View } from "react-native";
import { getSVTheme, row, SearchBox, SVIcon, SVPressable, SVText, themedStyles } from "../../../ui";

interface ToolRowProps {
  isDarkMode: boolean;
  /** The packages are searched; a recharge has nothing to search. */
  hasSearch: boolean;
  searchQuery: string;
  onSearch: (query: string) => void;
  onSearchFocus: () => void;
  hasNorthSwitch: boolean;
  /**
   * Has an effect only while `hasNorthSwitch` is true.
   */
  isNorthMode: boolean;
  onToggleNorth: () => void;
}

/**
 * `north` collects the props that are not named here, which are the three of the switch. The
 * stretching view stays in place even without a search box, so the switch keeps its position at
 * the end of the row.
 */
export function ToolRow({
  isDarkMode,
  hasSearch,
  searchQuery,
  onSearch,
  onSearchFocus,
  ...north
}: ToolRowProps) {
  const styles = stylesOf(isDarkMode);
  const { colors } = getSVTheme(isDarkMode);
  // An empty view would still count as a child wherever the parent puts a gap between its
  // children.
  if (!hasSearch && !north.hasNorthSwitch) return null;

  return (
    <View style={styles.row}>
      <View style={styles.fill}>
        {hasSearch ? (
          <SearchBox
            isDarkMode={isDarkMode}
            text={searchQuery}
            onChange={onSearch}
            onFocus={onSearchFocus}
            placeholder="ابحث في الباقات"
          />
        ) : null}
      </View>
      {north.hasNorthSwitch ? (
        <SVPressable
          role="switch"
          aria-checked={north.isNorthMode}
          aria-label="عبر الشمال"
          onPress={north.onToggleNorth}
          style={[styles.north, north.isNorthMode && { borderColor: colors.warning }]}
        >
          <SVIcon
            name={north.isNorthMode ? "navigate-circle" : "navigate-circle-outline"}
            size={20}
            color={north.isNorthMode ? colors.warning : colors.textMuted}
          />
          <SVText isDarkMode={isDarkMode} color={north.isNorthMode ? "warning" : "textSecondary"}>
            عبر الشمال
          </SVText>
        </SVPressable>
      ) : null}
    </View>
  );
}

/**
 * The border is one unit wide in both positions of the switch and only changes its colour, so a
 * press does not shift the layout.
 */
const stylesOf = themedStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    row: { ...row, gap: space[2] },
    fill: { flex: 1 },
    north: {
      ...row,
      gap: space[1],
      minHeight: size.field,
      paddingHorizontal: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
  }),
);
