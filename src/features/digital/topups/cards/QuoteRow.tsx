import { StyleSheet } from "react-native";
import { nameText, row, SVReadTogether, SVText, themedStyles } from "../../../../ui";

interface QuoteRowProps {
  isDarkMode: boolean;
  label: string;
  value: string;
  isPrice?: boolean;
}

export function QuoteRow({ isDarkMode, label, value, isPrice = false }: QuoteRowProps) {
  const styles = stylesOf(isDarkMode);
  return (
    <SVReadTogether style={[styles.row, isPrice && styles.priceRow]}>
      <SVText isDarkMode={isDarkMode} type="label" color={isPrice ? "success" : "textMuted"}>
        {label}
      </SVText>
      <SVText
        isDarkMode={isDarkMode}
        type={isPrice ? "section" : "body"}
        color={isPrice ? "success" : "text"}
        align="left"
        numberOfLines={1}
        style={[styles.value, !isPrice && styles.name]}
      >
        {value}
      </SVText>
    </SVReadTogether>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    row: {
      ...row,
      justifyContent: "space-between",
      gap: space[3],
      minHeight: 46,
      paddingHorizontal: space[3],
      paddingVertical: space[2],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceSubtle,
    },
    priceRow: { borderColor: `${colors.success}55`, backgroundColor: `${colors.success}18` },
    value: { flexShrink: 1, fontWeight: "900" },
    name: { writingDirection: nameText.writingDirection },
  }),
);
