import { StyleSheet } from "react-native";
import { makeStyles, SVReadTogether, SVText } from "../../ui";

interface StatCellProps {
  label: string;
  value: string | number;
  success?: boolean;
}

/** One figure of several that share a row. */
export function StatCell({ label, value, success = false }: StatCellProps) {
  const styles = useStyles();
  return (
    <SVReadTogether style={styles.cell}>
      <SVText type="label" color="textMuted">
        {label}
      </SVText>
      <SVText color={success ? "success" : "text"} style={{ fontWeight: "900" }}>
        {value}
      </SVText>
    </SVReadTogether>
  );
}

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
  }),
);
