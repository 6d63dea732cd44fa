import { StyleSheet } from "react-native";
import { SVReadTogether, SVText, themedStyles } from "../../ui";

interface StatCellProps {
  isDarkMode: boolean;
  label: string;
  value: string | number;
  success?: boolean;
}

/** One figure of several that share a row. */
export function StatCell({ isDarkMode, label, value, success = false }: StatCellProps) {
  return (
    <SVReadTogether style={stylesOf(isDarkMode).cell}>
      <SVText isDarkMode={isDarkMode} type="label" color="textMuted">
        {label}
      </SVText>
      <SVText isDarkMode={isDarkMode} color={success ? "success" : "text"} style={{ fontWeight: "900" }}>
        {value}
      </SVText>
    </SVReadTogether>
  );
}

const stylesOf = themedStyles(({ colors, radius, space }) =>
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
