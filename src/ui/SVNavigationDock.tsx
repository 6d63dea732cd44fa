/*
 * Draws a floating bar of tabs, split into two halves around a raised button. The dock holds no
 * selection: it compares each item's id with `activeId`, and a press only reports the id through
 * `onSelect`, so the highlight moves once the caller passes a new `activeId`. `DockItem` draws a
 * single tab and takes its theme from the `InTheme` around the dock. The vertical layout rests on
 * `size.navigation`, the 1-wide border and `ACTION_RISE`, which have to be changed together.
 */
import { StyleSheet, View } from "react-native";
import { positiveNumber } from "../lib/numbers";
import { Text } from "../platform/Text";
import { InTheme, makeStyles, useSVTheme } from "./darkMode";
import { row } from "./rtl";
import { SVIcon, type SVIconName } from "./SVIcon";
import { SVPressable } from "./SVPressable";
import { ON_FILL, SHADOW } from "./theme";

export interface SVDockItem {
  /**
   * Must be unique within the dock. It is the React key and decides the selection, so two items
   * with the same id would both look selected.
   */
  id: string;
  label: string;
  icon: SVIconName;
  /**
   * Shown while the item is selected. Without it, `icon` stays in both states.
   */
  activeIcon?: SVIconName;
}

export interface SVNavigationDockProps {
  isDarkMode?: boolean;
  items: readonly SVDockItem[];
  /**
   * If no item has this id, no tab is selected.
   */
  activeId?: string;
  /** Called for the selected item too. */
  onSelect?: (id: string) => void;
  onPrimaryAction?: () => void;
  primaryActionLabel?: string;
  /** Empty room under the items, inside the dock. */
  bottomInset?: number;
  /** Lifts the whole dock above its parent's bottom edge. */
  offsetBottom?: number;
}

/** The floating bar of tabs with a raised action in its middle. */
export function SVNavigationDock({
  isDarkMode,
  items,
  activeId,
  onSelect,
  onPrimaryAction,
  primaryActionLabel = "سريع",
  bottomInset = 0,
  offsetBottom = 0,
}: SVNavigationDockProps) {
  // These hooks run above the `InTheme` that this component renders, so they need `isDarkMode`
  // passed to them.
  const styles = useStyles(isDarkMode);
  const { size } = useSVTheme(isDarkMode);
  // An odd item goes to the first half: 5 items give `Math.ceil(2.5)`, so 3 and 2, while 4 give 2
  // and 2. Both halves have `flex: 1`, so the action stays in the middle even if they hold
  // different numbers of tabs.
  const firstHalf = Math.ceil(items.length / 2);
  // Each half is a tab list of its own, which leaves the action between them outside both: it is a
  // button and not a tab.
  const half = (halfItems: readonly SVDockItem[]) => (
    <View role="tablist" style={styles.half}>
      {halfItems.map((item) => (
        <DockItem
          key={item.id}
          item={item}
          isSelected={item.id === activeId}
          onPress={() => onSelect?.(item.id)}
        />
      ))}
    </View>
  );
  // `bottomInset` makes the dock taller, but the row of items keeps the height `size.navigation`
  // and stays at the top, so the extra height remains empty below it. `offsetBottom` moves the
  // layer instead and leaves the dock's height alone.
  return (
    <InTheme isDarkMode={isDarkMode}>
      <View style={[styles.layer, { bottom: positiveNumber(offsetBottom) }]}>
        <View style={[styles.dock, { height: size.navigation + bottomInset }]}>
          <View style={styles.items}>
            {half(items.slice(0, firstHalf))}
            <SVPressable aria-label={primaryActionLabel} onPress={onPrimaryAction} style={styles.action}>
              <View style={styles.actionButton}>
                <SVIcon name="flash" size={21} color={ON_FILL} />
              </View>
              <Text numberOfLines={1} maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.actionLabel}>
                {primaryActionLabel}
              </Text>
            </SVPressable>
            {half(items.slice(firstHalf))}
          </View>
        </View>
      </View>
    </InTheme>
  );
}

interface DockItemProps {
  item: SVDockItem;
  isSelected: boolean;
  onPress: () => void;
}

/**
 * Gets no `isDarkMode`, so it has to be rendered inside the dock's `InTheme`. The selection shows
 * in the icon, its colour and background, and the label's weight and colour, and `aria-selected`
 * tells it to screen readers.
 */
function DockItem({ item, isSelected, onPress }: DockItemProps) {
  const styles = useStyles();
  const { colors } = useSVTheme();
  return (
    <SVPressable
      role="tab"
      aria-label={item.label}
      aria-selected={isSelected}
      onPress={onPress}
      style={styles.item}
    >
      <View style={[styles.itemIcon, isSelected && styles.itemIconSelected]}>
        <SVIcon
          name={isSelected ? (item.activeIcon ?? item.icon) : item.icon}
          size={20}
          color={isSelected ? colors.text : colors.textMuted}
        />
      </View>
      <Text
        numberOfLines={1}
        maxFontSizeMultiplier={MAX_TEXT_SCALE}
        style={[styles.itemLabel, isSelected && styles.itemLabelSelected]}
      >
        {item.label}
      </Text>
    </SVPressable>
  );
}

/** The dock's height is fixed: enlarged system text may grow its labels only this far. */
const MAX_TEXT_SCALE = 1.5;
/** How far the action rises above the dock's top edge. */
const ACTION_RISE = 10;

/**
 * The raised button ends exactly at the layer's top: the layer adds 10 of padding, the items start
 * at the dock's outer edge, and the button's margin moves it up by 10. So 38 of its 48 lie inside
 * the dock. `box-none` lets touches on the layer's empty parts through to what is behind it.
 */
const useStyles = makeStyles(({ colors, elevation, radius, size, space }) =>
  StyleSheet.create({
    layer: {
      position: "absolute",
      left: space[3],
      right: space[3],
      // Android ignores touches outside a view, so the layer must also contain the upper part of the raised action.
      paddingTop: ACTION_RISE,
      zIndex: 50,
      elevation: 50,
      pointerEvents: "box-none",
    },
    dock: {
      borderWidth: 1,
      borderColor: colors.lineStrong,
      borderRadius: radius.xl,
      backgroundColor: colors.navigation,
      shadowColor: SHADOW,
      ...elevation.medium,
    },
    // The dock's height includes its border. The margin moves the items over the border, up to the outer edge.
    items: { ...row, height: size.navigation, marginTop: -1 },
    half: { ...row, flex: 1 },
    item: { flex: 1, height: size.navigation, alignItems: "center", justifyContent: "center" },
    itemIcon: {
      width: 34,
      height: 30,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: radius.sm,
    },
    itemIconSelected: { backgroundColor: colors.primarySoft },
    itemLabel: {
      fontSize: 10.5,
      lineHeight: 14,
      fontWeight: "800",
      color: colors.textMuted,
      textAlign: "center",
      writingDirection: "rtl",
    },
    itemLabelSelected: { fontWeight: "900", color: colors.text },
    action: { width: size.navigation, height: size.navigation, alignItems: "center" },
    actionButton: {
      width: 48,
      height: 48,
      marginTop: -ACTION_RISE,
      alignItems: "center",
      justifyContent: "center",
      borderRadius: 18,
      borderWidth: 4,
      borderColor: colors.canvas,
      backgroundColor: colors.primary,
      shadowColor: colors.primary,
      shadowOffset: { width: 0, height: 6 },
      shadowOpacity: 0.28,
      shadowRadius: 12,
      elevation: 9,
    },
    actionLabel: {
      marginTop: 3,
      fontSize: 10.5,
      lineHeight: 14,
      fontWeight: "800",
      color: colors.textMuted,
      textAlign: "center",
      writingDirection: "rtl",
    },
  }),
);
