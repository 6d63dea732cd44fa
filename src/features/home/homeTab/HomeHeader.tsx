import { StyleSheet, View } from "react-native";
import { getSVTheme, nameText, row, SV_SPACE, SVIconButton, SVText } from "../../../ui";
import { NotificationBell } from "../notifications/NotificationBell";

interface HomeHeaderProps {
  isDarkMode: boolean;
  /** The account's business name, if it has one. */
  greeting: string;
  onMenu: () => void;
  onToggleTheme: () => void;
}

export function HomeHeader({ isDarkMode, greeting, onMenu, onToggleTheme }: HomeHeaderProps) {
  const { line, surface } = getSVTheme(isDarkMode).colors;
  const likeTheBell = { borderWidth: 1, borderColor: line, backgroundColor: surface };
  return (
    <View style={styles.header}>
      <SVIconButton
        isDarkMode={isDarkMode}
        icon="menu-outline"
        label="فتح القائمة"
        onPress={onMenu}
        style={likeTheBell}
      />
      <View style={styles.identity}>
        <SVText isDarkMode={isDarkMode} type="meta" color="primary" style={styles.brand}>
          SARVO
        </SVText>
        <SVText
          isDarkMode={isDarkMode}
          type="section"
          numberOfLines={1}
          role="heading"
          style={styles.greeting}
        >
          {greeting}
        </SVText>
      </View>
      <NotificationBell />
      <SVIconButton
        isDarkMode={isDarkMode}
        icon={isDarkMode ? "sunny-outline" : "moon-outline"}
        label={isDarkMode ? "تفعيل الوضع النهاري" : "تفعيل الوضع الليلي"}
        onPress={onToggleTheme}
        style={likeTheBell}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    ...row,
    gap: SV_SPACE[3],
    minHeight: 58,
    paddingHorizontal: SV_SPACE.page,
    paddingVertical: SV_SPACE[1],
  },
  identity: { flex: 1, minWidth: 0 },
  brand: { letterSpacing: 2, fontWeight: "900" },
  greeting: { ...nameText, fontWeight: "900" },
});
