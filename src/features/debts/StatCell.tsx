/*
 * Shows a label with its value in a bordered cell, in the success colour if asked.
 */
import { StyleSheet } from "react-native";
import { makeStyles, SVLabelledValue } from "../../ui";

interface StatCellProps {
  label: string;
  value: string | number;
  success?: boolean;
}

/** One figure of several that share a row. */
export function StatCell({ label, value, success = false }: StatCellProps) {
  const styles = useStyles();
  return (
    <SVLabelledValue
      label={label}
      value={value}
      color={success ? "success" : "text"}
      style={styles.cell}
      valueStyle={styles.value}
    />
  );
}

/**
 * Three cells of at least 28% take 84% of the row and leave room for gaps, while a fourth would
 * wrap. flexGrow shares out the remaining width.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    cell: {
      flexGrow: 1,
      minWidth: "28%",
      padding: space[3],
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surfaceRaised,
    },
    value: { fontWeight: "900" },
  }),
);
