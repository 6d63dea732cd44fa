import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";
import { themedStyles } from "./theme";

/** The short bar at the top of a sheet. */
export function SVSheetGrip({ isDarkMode, style }: { isDarkMode: boolean; style?: StyleProp<ViewStyle> }) {
  return <View style={[stylesOf(isDarkMode).grip, style]} />;
}

const stylesOf = themedStyles(({ colors, radius }) =>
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
