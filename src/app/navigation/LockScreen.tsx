/*
 * Draws the page that takes the place of the signed-in app while it is locked. It keeps no state:
 * `isDeviceLockMissing` chooses the text and adds the second button, and presses go straight to
 * the caller's callbacks.
 */
import { StatusBar, View } from "react-native";
import { Text } from "../../platform/Text";
import { SVButton, SVIcon, useDarkMode, useSVTheme } from "../../ui";
import { getAppNavigatorStyles } from "./appNavigatorStyles";

interface LockScreenProps {
  /** The phone has no screen lock that could unlock the app, so the user can also sign out. */
  isDeviceLockMissing: boolean;
  /**
   * The page doesn't close itself after this call. `AppNavigator` replaces it once `isLocked` is
   * false, so after a failed attempt the button is still there to press.
   */
  onUnlock: () => void;
  onSignOut: () => void;
}

export function LockScreen({ isDeviceLockMissing, onUnlock, onSignOut }: LockScreenProps) {
  const styles = getAppNavigatorStyles(useDarkMode());
  const { colors, statusBarStyle } = useSVTheme();
  return (
    <View style={[styles.page, styles.centred]}>
      <StatusBar translucent backgroundColor="transparent" barStyle={statusBarStyle} />
      <SVIcon name="lock-closed-outline" size={54} color={colors.danger} />
      <Text style={styles.title}>التطبيق مقفل لحمايتك</Text>
      <Text style={styles.text}>
        {isDeviceLockMissing
          ? "فعّل قفل الشاشة أو البصمة في إعدادات الهاتف ثم حاول مجددًا."
          : "أكد هويتك للمتابعة إلى الحساب."}
      </Text>
      <SVButton icon="finger-print-outline" title="تأكيد الهوية" onPress={onUnlock} style={styles.button} />
      {isDeviceLockMissing && (
        <SVButton
          variant="ghost"
          icon="log-out-outline"
          title="تسجيل الخروج"
          onPress={onSignOut}
          style={styles.button}
        />
      )}
    </View>
  );
}
