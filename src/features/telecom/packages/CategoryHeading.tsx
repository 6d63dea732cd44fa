import { memo } from "react";
import { StyleSheet } from "react-native";
import { getSVTheme, row as rtlRow, SVBadge, SVIcon, SVPressable, SVText, themedStyles } from "../../../ui";
import type { CategoryRow } from "./packageGroups";

interface CategoryHeadingProps {
  isDarkMode: boolean;
  row: CategoryRow;
  onToggle: (id: string) => void;
}

export const CategoryHeading = memo(function CategoryHeading({
  isDarkMode,
  row,
  onToggle,
}: CategoryHeadingProps) {
  const styles = stylesOf(isDarkMode);
  const { category, count, isOpen } = row;
  return (
    <SVPressable aria-expanded={isOpen} onPress={() => onToggle(category.id)} style={styles.heading}>
      <SVText isDarkMode={isDarkMode} type="section" numberOfLines={1} style={styles.title}>
        {category.title}
      </SVText>
      <SVBadge isDarkMode={isDarkMode} label={count} />
      <SVIcon
        name={isOpen ? "chevron-up" : "chevron-back"}
        size={18}
        color={getSVTheme(isDarkMode).colors.textMuted}
      />
    </SVPressable>
  );
});

const stylesOf = themedStyles(({ colors, radius, space }) =>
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
