/*
 * Draws a row of tabs and reports the key of the pressed one. The selection belongs to the caller:
 * a press only calls onSelect, and the highlight moves once the caller passes the new key back as
 * `selected`. Titles and order are taken from `tabs` as they are.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, SVPressable, SVScrollRow, SVText } from "../../../../ui";
import type { ReviewTab, ReviewTabKey } from "./reviewTexts";

interface ReviewTabStripProps {
  tabs: readonly ReviewTab[];
  selected: ReviewTabKey;
  onSelect: (key: ReviewTabKey) => void;
}

/** Scrolls sideways, as the tabs may be wider than the screen. */
export function ReviewTabStrip({ tabs, selected, onSelect }: ReviewTabStripProps) {
  const styles = useStyles();
  return (
    <View role="tablist">
      <SVScrollRow contentStyle={styles.strip}>
        {tabs.map(({ key, title }) => {
          // If no tab has the selected key, none is highlighted, as there is no fallback to the
          // first one.
          const isSelected = key === selected;
          return (
            <SVPressable
              key={key}
              role="tab"
              aria-selected={isSelected}
              onPress={() => onSelect(key)}
              style={[styles.tab, isSelected && styles.selected]}
            >
              <SVText color={isSelected ? "primary" : "textMuted"} style={styles.title}>
                {title}
              </SVText>
            </SVPressable>
          );
        })}
      </SVScrollRow>
    </View>
  );
}

const useStyles = makeStyles(({ colors, radius, size, space }) =>
  StyleSheet.create({
    strip: { gap: space[1] },
    tab: {
      minHeight: size.touch,
      justifyContent: "center",
      // Narrow, so that part of one more tab is visible.
      paddingHorizontal: space[3],
      borderRadius: radius.sm,
    },
    selected: { backgroundColor: colors.primarySoft },
    title: { fontWeight: "800" },
  }),
);
