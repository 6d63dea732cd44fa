/*
 * Draws one label and its value as a bordered row, in which a price stands out by color and size.
 */
import { StyleSheet } from "react-native";
import { makeStyles, nameText, SVLabelledValue } from "../../../../ui";

interface QuoteRowProps {
  label: string;
  value: string;
  isPrice?: boolean;
}

export function QuoteRow({ label, value, isPrice = false }: QuoteRowProps) {
  const styles = useStyles();
  return (
    <SVLabelledValue
      label={label}
      labelType="label"
      labelColor={isPrice ? "success" : "textMuted"}
      value={value}
      inRow
      type={isPrice ? "section" : "body"}
      color={isPrice ? "success" : "text"}
      align="left"
      numberOfLines={1}
      style={[styles.row, isPrice && styles.priceRow]}
      valueStyle={[styles.value, !isPrice && styles.name]}
    />
  );
}

/**
 * The suffixes 55 and 18 are alpha values, 85 and 24 of 255 or about 33% and 9%, so colors.success
 * must have the form #RRGGBB. flexShrink lets a long value give way to its label and be cut to one
 * line.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    row: {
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
