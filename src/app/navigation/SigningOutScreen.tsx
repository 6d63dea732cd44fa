/*
 * Draws a spinner with a text that screen readers announce, and offers no button. `AppNavigator`
 * shows it while `isSigningOut` is true, and its back handler then returns true without asking the
 * router.
 */
import { StatusBar, View } from "react-native";
import { Text } from "../../platform/Text";
import { SVSpinner, useDarkMode, useSVTheme } from "../../ui";
import { getAppNavigatorStyles } from "./appNavigatorStyles";

/** Replaces the whole app, so that nothing else can be started. */
export function SigningOutScreen() {
  const styles = getAppNavigatorStyles(useDarkMode());
  const { colors, statusBarStyle } = useSVTheme();
  return (
    <View style={[styles.page, styles.centred]}>
      <StatusBar translucent backgroundColor="transparent" barStyle={statusBarStyle} />
      <SVSpinner size="large" color={colors.primary} />
      <Text aria-live="polite" style={styles.text}>
        جاري تسجيل الخروج…
      </Text>
    </View>
  );
}
