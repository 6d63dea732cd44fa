/*
 * Draws a category's heading as a single pressable bar with title, count and an arrow for its open
 * state. It keeps no state itself: a press reports the category's id, and the parent answers with
 * a new row.
 */
import { memo } from "react";
import { StyleSheet } from "react-native";
import { makeStyles, row as rtlRow, SVBadge, SVIcon, SVPressable, SVText, useSVTheme } from "../../../ui";
import type { CategoryRow } from "./packageGroups";

interface CategoryHeadingProps {
  row: CategoryRow;
  onToggle: (id: string) => void;
}

/**
 * The memo compares by reference, so a redraw is skipped only while the parent passes the same row
 * object and the same onToggle.
 */
export const CategoryHeading = memo(function CategoryHeading({ row, onToggle }: CategoryHeadingProps) {
  const { colors } = useSVTheme();
  const styles = useStyles();
  const { category, count, isOpen } = row;
  return (
    <SVPressable aria-expanded={isOpen} onPress={() => onToggle(category.id)} style={styles.heading}>
      <SVText type="section" numberOfLines={1} style={styles.title}>
        {category.title}
      </SVText>
      <SVBadge label={count} />
      <SVIcon name={isOpen ? "chevron-up" : "chevron-back"} size={18} color={colors.textMuted} />
    </SVPressable>
  );
});

/**
 * The title takes the free width and pushes the count and arrow to the end.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    heading: {
      ...rtlRow,
      gap: space[2],
      minHeight: 52,
      paddingHorizontal: space[4],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    title: { flex: 1 },
  }),
);
