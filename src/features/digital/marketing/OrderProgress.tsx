/*
 * Shows one percentage twice, as a filled bar and as a number.
 */
import { StyleSheet, View } from "react-native";
import { makeStyles, row, SVText } from "../../../ui";
import { formatSmmNumber } from "./formats";

/** How much of an order is delivered. Draws nothing if that is unknown. */
export function OrderProgress({ percent }: { percent: number | null }) {
  const styles = useStyles();
  // Compared with null because 0 is a known value: it draws an empty bar and "0%". The styles are
  // read before this return, as hooks must run on each render.
  if (percent === null) return null;
  return (
    <View style={styles.progress}>
      <View style={styles.track}>
        <View style={[styles.done, { width: `${percent}%` }]} />
      </View>
      <SVText type="label" ltr>
        {`${formatSmmNumber(percent)}%`}
      </SVText>
    </View>
  );
}

/**
 * The track clips its content, so the filled part keeps within the rounded ends.
 */
const useStyles = makeStyles(({ colors, radius, space }) =>
  StyleSheet.create({
    progress: { ...row, gap: space[2] },
    track: {
      ...row,
      flex: 1,
      height: 7,
      overflow: "hidden",
      borderRadius: radius.pill,
      backgroundColor: colors.surfaceInteractive,
    },
    done: { height: "100%", borderRadius: radius.pill, backgroundColor: colors.primary },
  }),
);
