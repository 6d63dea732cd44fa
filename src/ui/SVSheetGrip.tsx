/*
 * Draws a centred, rounded bar of 44 by 4 points in the theme's strong line colour; the caller's
 * style comes last, so it can override these values.
 */
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { makeStyles } from "./darkMode";

/** The short bar at the top of a sheet. */
export function SVSheetGrip({ style }: { style?: StyleProp<ViewStyle> }) {
  const styles = useStyles();
  return <View style={[styles.grip, style]} />;
}

const useStyles = makeStyles(({ colors, radius }) =>
  StyleSheet.create({
    grip: {
      alignSelf: "center",
      width: 44,
      height: 4,
      borderRadius: radius.pill,
      backgroundColor: colors.lineStrong,
    },
  }),
);
