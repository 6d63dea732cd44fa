/*
 * Draws the start page, a tile in the middle with the name and a status text below it, and keeps
 * no state. `AppNavigator` returns it while `appReady` is false, before it looks at the sign-in or
 * the lock.
 */
import { StatusBar, View } from "react-native";
import { Text } from "../../platform/Text";
import { useDarkMode, useSVTheme } from "../../ui";
import { getAppNavigatorStyles } from "./appNavigatorStyles";

/** Shown until the app knows whether a user is signed in. */
export function BootScreen() {
  const { statusBarStyle } = useSVTheme();
  const styles = getAppNavigatorStyles(useDarkMode());
  return (
    <View style={[styles.page, styles.centred]}>
      <StatusBar translucent backgroundColor="transparent" barStyle={statusBarStyle} />
      <View style={styles.tile}>
        <Text style={styles.mark}>SV</Text>
      </View>
      <View style={styles.underTile}>
        <Text style={styles.title}>Sarvo</Text>
        <Text style={styles.text}>جاري تشغيل التطبيق…</Text>
      </View>
    </View>
  );
}
