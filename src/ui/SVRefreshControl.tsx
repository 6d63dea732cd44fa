import { RefreshControl, type RefreshControlProps } from "react-native";
import { useSVTheme } from "./darkMode";

/** React Native's own, in the theme's colours: Android's disc is white. */
export function SVRefreshControl(props: RefreshControlProps) {
  const { colors } = useSVTheme();
  return <RefreshControl {...props} colors={[colors.primary]} progressBackgroundColor={colors.surface} />;
}
