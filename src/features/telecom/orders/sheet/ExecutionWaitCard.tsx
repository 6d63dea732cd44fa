/*
 * Lays a spinner and a text over whatever the parent shows; it takes no props, so the parent shows
 * or hides it by mounting it.
 */
import { StyleSheet } from "react-native";
import { makeStyles, SVLiveRegion, SVSpinner, SVText } from "../../../../ui";

/** Covers the sheet while an order is being sent. */
export function ExecutionWaitCard() {
  const styles = useStyles();
  return (
    <SVLiveRegion style={styles.cover}>
      <SVSpinner size="large" color={styles.spinner.color} />
      <SVText type="section" align="center">
        جاري التنفيذ
      </SVText>
    </SVLiveRegion>
  );
}

/**
 * Absolute positioning keeps the cover out of the layout, so the sheet beneath keeps its size. The
 * spinner entry only carries the theme colour to the color prop.
 */
const useStyles = makeStyles(({ colors, space }) =>
  StyleSheet.create({
    cover: {
      ...StyleSheet.absoluteFill,
      alignItems: "center",
      justifyContent: "center",
      gap: space[3],
      backgroundColor: colors.surface,
    },
    spinner: { color: colors.primary },
  }),
);
