import { StatusBar, View } from "react-native";
import { Text } from "../../platform/Text";
import { getSVTheme, SVButton, SVIcon } from "../../ui";
import { getAppNavigatorStyles } from "./appNavigatorStyles";

interface LockScreenProps {
  isDarkMode: boolean;
  /** The phone has no screen lock that could unlock the app, so the user can also sign out. */
  isDeviceLockMissing: boolean;
  onUnlock: () => void;
  onSignOut: () => void;
}

export function LockScreen({ isDarkMode, isDeviceLockMissing, onUnlock, onSignOut }: LockScreenProps) {
  const styles = getAppNavigatorStyles(isDarkMode);
  const { colors, statusBarStyle } = getSVTheme(isDarkMode);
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
      <SVButton
        isDarkMode={isDarkMode}
        icon="finger-print-outline"
        title="تأكيد الهوية"
        onPress={onUnlock}
        style={styles.button}
      />
      {isDeviceLockMissing && (
        <SVButton
          isDarkMode={isDarkMode}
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
