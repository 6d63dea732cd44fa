import { StyleSheet } from "react-native";
import { row, themedStyles } from "../../../ui";

/** The styles that the cards of services and orders share. */
export const getSmmSvStyles = themedStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    card: {
      marginHorizontal: space.page,
      borderWidth: 1,
      borderColor: colors.line,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    content: { gap: space[3], padding: space[3] },
    head: { ...row, alignItems: "flex-start", gap: space[3] },
    name: { flex: 1, fontWeight: "900" },
    metrics: { ...row, alignItems: "stretch", flexWrap: "wrap", gap: space[2] },
  }),
);
